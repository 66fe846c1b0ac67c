// A text area's text is its value, and the other two hold code.
const UNTRANSLATED = '[translate="no"], textarea, script, style';

/**
 * Translates the texts inside an element, now and as they change, until the returned function is called, which
 * brings the English back. Only the values of text nodes are written, since React owns the nodes.
 */
export function autoTranslate(element: Element, translate: (text: string) => Promise<string>): () => void {
  // The last text that each node was seen with, and what was written in its place.
  const seen = new WeakMap<Text, { english: string; translation?: string }>();
  let isActive = true;

  async function translateNode(node: Text): Promise<void> {
    const english = node.data;
    const last = seen.get(node);
    if (!english.trim() || english === (last?.translation ?? last?.english)) return;

    seen.set(node, { english });
    const translated = await translate(english.trim());
    if (!translated || !isActive || node.data !== english) return;

    // The blanks around a text keep it apart from its neighbours.
    const translation = english.replace(english.trim(), () => translated);
    seen.set(node, { english, translation });
    node.data = translation;
  }

  function translateAll(): void {
    // A text whose translation fails stays as it is, and is not tried again.
    for (const node of textNodesIn(element)) translateNode(node).catch(() => {});
  }

  const observer = new MutationObserver(translateAll);
  observer.observe(element, { characterData: true, childList: true, subtree: true });
  element.setAttribute('data-has-translate-modifier', 'true');
  translateAll();

  return () => {
    isActive = false;
    observer.disconnect();
    element.removeAttribute('data-has-translate-modifier');

    for (const node of textNodesIn(element)) {
      const last = seen.get(node);
      if (last?.translation === node.data) node.data = last.english;
    }
  };
}

function textNodesIn(parent: Element): Text[] {
  return [...parent.childNodes].flatMap((child) => {
    if (child instanceof Text) return [child];

    // An inner element that translates itself would otherwise be translated twice.
    const isOurs =
      child instanceof Element && !child.matches(`${UNTRANSLATED}, [data-has-translate-modifier]`);
    return isOurs ? textNodesIn(child) : [];
  });
}
