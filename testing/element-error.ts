const SHOWN = '\n\nThe page says:\n';

/** Says what a user reads on the page. The markup would begin with the sidebar, and be cut off before the form. */
export function elementError(message: string | null, container: Element): Error {
  const dialog = [...container.querySelectorAll('[role="dialog"], [role="alertdialog"]')].at(-1);
  const shown = dialog ?? container.querySelector('main') ?? container;
  const walker = document.createTreeWalker(shown, NodeFilter.SHOW_TEXT | NodeFilter.SHOW_ELEMENT);
  const texts: string[] = [];
  while (walker.nextNode()) {
    const { currentNode: node } = walker;
    texts.push((node instanceof Element ? node.getAttribute('aria-label') : node.textContent)?.trim() ?? '');
  }

  // Removes the list of the page's roles, and the text that this function has added before: the error of an awaited query comes here
  // twice.
  const [reason = ''] = (message ?? '').split(/\n\n(?:The page says|Here are the accessible roles):/);
  const error = new Error(reason + SHOWN + texts.filter(Boolean).join('\n').slice(0, 5000));
  error.name = 'TestingLibraryElementError';
  return error;
}
