// What is typed stays as it is typed, and the others hold code.
const UNTRANSLATED = '[translate="no"], textarea, [contenteditable="true"], script, style, code';

// An inner element that translates itself would otherwise be translated twice.
const NOT_OURS = `${UNTRANSLATED}, [data-has-translate-modifier]`;

/** Returns an empty text when there is nothing to translate. `line` is all that the text's element says. */
export type TranslateText = (text: string, line: string) => Promise<string>;

/**
 * Translates the texts inside an element, now and as they change, until the returned function is called, which
 * brings the English back. Only the values of text nodes are written, since React owns the nodes.
 */
export function autoTranslate(element: Element, translate: TranslateText): () => void {
  // The last text that each node was seen with, and what was written in its place.
  const seen = new WeakMap<Text, { english: string; translation?: string }>();
  let isActive = true;

  async function translateNode(node: Text): Promise<void> {
    const english = node.data;
    const last = seen.get(node);
    if (!english.trim() || english === (last?.translation ?? last?.english)) return;

    seen.set(node, { english });
    const translated = await translate(english.trim(), node.parentElement?.textContent ?? '');
    if (!translated || !isActive || node.data !== english) return;

    // The blanks around a text keep it apart from its neighbours.
    const translation = english.replace(english.trim(), () => translated);
    seen.set(node, { english, translation });
    node.data = translation;
  }

  function translateIn(node: Node): void {
    // A text whose translation fails stays as it is, and is not tried again.
    for (const text of textNodesIn(node)) translateNode(text).catch(() => {});
  }

  // A screen has many texts, and mostly few of them change.
  const observer = new MutationObserver((changes) => {
    for (const { type, target, addedNodes } of changes) {
      if (!isOursWithin(element, target)) continue;

      if (type === 'characterData') translateIn(target);
      else for (const node of addedNodes) translateIn(node);
    }
  });
  observer.observe(element, { characterData: true, childList: true, subtree: true });
  element.setAttribute('data-has-translate-modifier', 'true');
  for (const child of element.childNodes) translateIn(child);

  return () => {
    isActive = false;
    observer.disconnect();
    element.removeAttribute('data-has-translate-modifier');

    for (const node of [...element.childNodes].flatMap(textNodesIn)) {
      const last = seen.get(node);
      if (last?.translation === node.data) node.data = last.english;
    }
  };
}

function isOursWithin(element: Element, node: Node): boolean {
  const parent = node instanceof Element ? node : node.parentElement;

  return parent?.closest(NOT_OURS) === element;
}

function textNodesIn(node: Node): Text[] {
  if (node instanceof Text) return [node];

  return node instanceof Element && !node.matches(NOT_OURS) ? [...node.childNodes].flatMap(textNodesIn) : [];
}
