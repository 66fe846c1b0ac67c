const SHOWN = '\n\nThe page says:\n';

/** Tells what a user reads there. The page's markup would begin with the sidebar, and be cut off before the form. */
export function elementError(message: string | null, container: Element): Error {
  const dialog = [...container.querySelectorAll('[role="dialog"], [role="alertdialog"]')].at(-1);
  const shown = dialog ?? container.querySelector('main') ?? container;
  const walker = document.createTreeWalker(shown, NodeFilter.SHOW_TEXT | NodeFilter.SHOW_ELEMENT);
  const texts: string[] = [];
  while (walker.nextNode()) {
    const { currentNode: node } = walker;
    texts.push((node instanceof Element ? node.getAttribute('aria-label') : node.textContent)?.trim() ?? '');
  }

  // That of a query which was waited for comes by twice. One for a role lists those of the whole page, the sidebar first.
  const [reason = ''] = (message ?? '').split(/\n\n(?:The page says|Here are the accessible roles):/);
  const error = new Error(reason + SHOWN + texts.filter(Boolean).join('\n').slice(0, 5000));
  error.name = 'TestingLibraryElementError';
  return error;
}
