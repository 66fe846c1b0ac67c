/** React keeps an element's props on it, and replaces that object whenever the element is rendered again. */
export function propsOf(elements: Element[]): unknown[] {
  return elements.map(
    (element) => Object.entries(element).find(([key]) => key.startsWith('__reactProps'))?.[1],
  );
}
