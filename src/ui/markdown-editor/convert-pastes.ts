import { subscribe } from '@github/paste-markdown';

/**
 * The converter turns a table into Markdown, but inserts all HTML around it as text: the style sheet of Excel, and the paragraphs of an
 * e-mail. So it gets either a table alone, or no table. Of a single cell it would make a heading.
 */
function withoutSurroundings(html: string): string {
  const { body } = new DOMParser().parseFromString(html, 'text/html');
  for (const style of body.querySelectorAll('style')) style.remove();

  const table = body.querySelector('table');
  const isTable =
    table?.textContent.trim() === body.textContent.trim() &&
    table.querySelectorAll('td, th').length > 1 &&
    // E-mails put their text into tables, too.
    !table.querySelector('table') &&
    !table.closest('[data-paste-markdown-skip]');

  // The converter takes no table without something before it, and removes this element.
  return isTable ? `<meta>${table.outerHTML}` : body.innerHTML.replaceAll(/<(\/?)table/gi, '<$1div');
}

function prepare({ clipboardData }: ClipboardEvent): void {
  const html = clipboardData?.getData('text/html') ?? '';
  if (!clipboardData || !/<table/i.test(html)) return;

  const read = clipboardData.getData.bind(clipboardData);
  clipboardData.getData = (type) => (type === 'text/html' ? withoutSurroundings(html) : read(type));
}

/** Turns pasted links and tables into Markdown. Returns a function that stops this. */
export function convertPastes(area: HTMLTextAreaElement): () => void {
  // Listens before the converter does.
  area.addEventListener('paste', prepare);
  const { unsubscribe } = subscribe(area);

  return () => {
    area.removeEventListener('paste', prepare);
    unsubscribe();
  };
}
