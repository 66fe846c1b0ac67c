// Elements that are not translated: names, code, and elements that translate themselves.
const NOT_OURS = '[translate="no"], script, style, code, [data-has-translate-modifier]';

// What users type is not translated, but the field's label is.
const TYPED = 'textarea, [contenteditable="true"]';

/** Attributes with texts for the user: for screen readers, tooltips and empty fields. */
const ATTRIBUTES = ['aria-label', 'title', 'placeholder', 'alt'];

/** A text of the page, or an attribute that contains one. */
type Wording = Text | Attr;

/** Returns an empty text if there is no translation. `line` is the whole text of the surrounding element. */
export type TranslateText = (text: string, line: string) => Promise<string>;

/**
 * Translates the texts inside an element, also when they change. The returned function ends this and restores the English texts.
 * It changes only the texts of nodes, because React creates and removes the nodes.
 */
export function autoTranslate(element: Element, language: string, translate: TranslateText): () => void {
  // For each node, its last English text and the translation.
  const seen = new WeakMap<Wording, { english: string; translation?: string }>();
  let isActive = true;

  async function translateNode(node: Wording): Promise<void> {
    const english = read(node);
    const last = seen.get(node);
    if (!english.trim() || english === (last?.translation ?? last?.english)) return;

    seen.set(node, { english });
    const line = (node instanceof Text && node.parentElement?.textContent) || english;
    const translated = await translate(english.trim(), line);
    if (!translated || !isActive || read(node) !== english) return;

    // Keep the spaces around a text. They separate it from the next one.
    const translation = english.replace(english.trim(), () => translated);
    seen.set(node, { english, translation });
    write(node, translation);
  }

  function translateEach(wordings: readonly Wording[]): void {
    // If a translation fails, the text stays in English, and is not tried again.
    for (const wording of wordings) translateNode(wording).catch(() => {});
  }

  const allWordings = () => [...labelsOf(element), ...[...element.childNodes].flatMap(wordingsIn)];

  // A screen has many texts, but usually only a few of them change. So translate only those.
  const observer = new MutationObserver((changes) => {
    for (const { type, target, addedNodes } of changes) {
      const holder = target instanceof Element ? target : target.parentElement;
      const isLabel = type === 'attributes';
      const isTyped = (isLabel ? holder?.parentElement : holder)?.closest(TYPED);
      if (!holder || isTyped || holder.closest(NOT_OURS) !== element) continue;

      if (isLabel) translateEach(labelsOf(holder));
      else translateEach((type === 'childList' ? [...addedNodes] : [target]).flatMap(wordingsIn));
    }
  });
  observer.observe(element, {
    characterData: true,
    childList: true,
    subtree: true,
    attributeFilter: ATTRIBUTES,
  });
  element.setAttribute('data-has-translate-modifier', 'true');
  // Screen readers choose the voice by this attribute.
  element.setAttribute('lang', language);
  translateEach(allWordings());

  return () => {
    isActive = false;
    observer.disconnect();
    element.removeAttribute('data-has-translate-modifier');
    element.removeAttribute('lang');

    for (const node of allWordings()) {
      const last = seen.get(node);
      if (last?.translation === read(node)) write(node, last.english);
    }
  };
}

const read = (node: Wording) => (node instanceof Text ? node.data : node.value);

function write(node: Wording, text: string): void {
  if (node instanceof Text) node.data = text;
  else node.value = text;
}

const labelsOf = (element: Element) => ATTRIBUTES.flatMap((name) => element.getAttributeNode(name) ?? []);

function wordingsIn(node: Node): Wording[] {
  if (node instanceof Text) return [node];
  if (!(node instanceof Element) || node.matches(NOT_OURS)) return [];

  return [...labelsOf(node), ...(node.matches(TYPED) ? [] : [...node.childNodes].flatMap(wordingsIn))];
}
