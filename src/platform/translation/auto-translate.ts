// What is typed stays as it is typed, and the others hold code.
const UNTRANSLATED = '[translate="no"], textarea, [contenteditable="true"], script, style, code';

// An inner element that translates itself would otherwise be translated twice.
const NOT_OURS = `${UNTRANSLATED}, [data-has-translate-modifier]`;

/** What a field says while it is empty is an attribute; the rest is text. */
type Wording = Text | Attr;

/** Returns an empty text when there is nothing to translate. `line` is all that the text's element says. */
export type TranslateText = (text: string, line: string) => Promise<string>;

/**
 * Translates the texts inside an element, now and as they change, until the returned function is called, which
 * brings the English back. Only the values of nodes are written, since React owns the nodes.
 */
export function autoTranslate(element: Element, translate: TranslateText): () => void {
  // The last text that each node was seen with, and what was written in its place.
  const seen = new WeakMap<Wording, { english: string; translation?: string }>();
  let isActive = true;

  async function translateNode(node: Wording): Promise<void> {
    const english = read(node);
    const last = seen.get(node);
    if (!english.trim() || english === (last?.translation ?? last?.english)) return;

    seen.set(node, { english });
    const translated = await translate(english.trim(), node.parentElement?.textContent ?? english);
    if (!translated || !isActive || read(node) !== english) return;

    // The blanks around a text keep it apart from its neighbours.
    const translation = english.replace(english.trim(), () => translated);
    seen.set(node, { english, translation });
    write(node, translation);
  }

  function translateIn(node: Node): void {
    // A text whose translation fails stays as it is, and is not tried again.
    for (const text of wordingsIn(node)) translateNode(text).catch(() => {});
  }

  // A screen has many texts, and mostly few of them change.
  const observer = new MutationObserver((changes) => {
    for (const { type, target, addedNodes } of changes) {
      // A field's own text is not ours, but its placeholder is.
      if (!isOursWithin(element, type === 'attributes' ? target.parentNode : target)) continue;

      if (type !== 'childList') translateIn(target);
      else for (const node of addedNodes) translateIn(node);
    }
  });
  observer.observe(element, {
    characterData: true,
    childList: true,
    subtree: true,
    attributeFilter: ['placeholder'],
  });
  element.setAttribute('data-has-translate-modifier', 'true');
  for (const child of element.childNodes) translateIn(child);

  return () => {
    isActive = false;
    observer.disconnect();
    element.removeAttribute('data-has-translate-modifier');

    for (const node of [...element.childNodes].flatMap(wordingsIn)) {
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

function isOursWithin(element: Element, node: Node | null): boolean {
  const parent = node instanceof Element ? node : node?.parentElement;

  return parent?.closest(NOT_OURS) === element;
}

function wordingsIn(node: Node): Wording[] {
  if (node instanceof Text) return [node];
  if (!(node instanceof Element)) return [];

  const placeholder = node.getAttributeNode('placeholder');
  const within = node.matches(NOT_OURS) ? [] : [...node.childNodes].flatMap(wordingsIn);
  return placeholder ? [placeholder, ...within] : within;
}
