const UNREAD = 'script, style, template, noscript, [hidden]';

/** How long ago the page was loaded. A new client has loaded it later. */
const AGE = /^\d+s$/;

/** Returns all that a user can read: the texts, and the values of the fields. */
export function readScreen(root: Element): string[] {
  const lines: string[] = [];

  function read(node: Node): void {
    if (node instanceof Element) {
      if (node.matches(UNREAD)) return;
      lines.push(...valueOf(node));
    } else if (node.nodeType === Node.TEXT_NODE) {
      const text = node.nodeValue?.replaceAll(/\s+/g, ' ').trim();
      if (text && !AGE.test(text)) lines.push(text);
    }
    node.childNodes.forEach(read);
  }

  read(root);
  return lines;
}

function valueOf(element: Element): string[] {
  if (element instanceof HTMLInputElement && ['checkbox', 'radio'].includes(element.type))
    return [element.checked ? '[x]' : '[ ]'];

  const isField = element instanceof HTMLInputElement || element instanceof HTMLTextAreaElement;
  return isField && element.value ? [`<${element.value}>`] : [];
}

/** The lines of the first that the second lacks. Their order does not matter. */
export function without(lines: readonly string[], others: readonly string[]): string[] {
  const rest = [...others];

  return lines.filter((line) => {
    const index = rest.indexOf(line);
    if (index >= 0) rest.splice(index, 1);
    return index < 0;
  });
}
