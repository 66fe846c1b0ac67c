import type { Tab } from './tab';

const CLIPPING =
  'main .overflow-clip, [role="menu"], [role="listbox"], [role$="dialog"], [role$="dialog"] :is(.overflow-clip, .overflow-y-auto)';

/** Chromium says this even while the sanitiser reads a text in a document that runs nothing. */
const HANDLER_REPORT = /^Console: .*inline event handler/;

/** Returns the faults of a page that shows hostile texts, at its present width. */
export async function hostileTextProblems({ page, watcher }: Tab): Promise<string[]> {
  const problems = (await watcher.problems()).filter((problem) => !HANDLER_REPORT.test(problem));

  return [...problems, ...(await page.evaluate(textDamage, CLIPPING))];
}

/** In the page: what the texts have cut off, and what they have smuggled in. */
async function textDamage(clipping: string): Promise<string[]> {
  // In its first frame a dialog is drawn smaller than what it holds.
  await Promise.allSettled(document.getAnimations().map(({ finished }) => finished));

  // A card or a dialog clips what it holds, so a row that is too wide loses its buttons without making the page scroll.
  const cutOff = [...document.querySelectorAll(clipping)].flatMap((card) => {
    if (card.closest('body > :not(#root)') && card.getBoundingClientRect().right > innerWidth + 1)
      return `Leaves the window at ${innerWidth} px: ${card.outerHTML.slice(0, 200)}`;

    const edge = card.getBoundingClientRect().right + 8;

    const sticksOut = (element: Element) => {
      const { left, right } = element.getBoundingClientRect();
      return (getComputedStyle(element).overflowX === 'visible' ? left + element.scrollWidth : right) > edge;
    };

    const trail: Element[] = [];
    for (let next = [...card.children].find(sticksOut); next; next = [...next.children].find(sticksOut))
      trail.push(next);

    const tags = trail
      .slice(-3)
      .map((element) => `${element.localName}.${element.getAttribute('class') ?? ''}`);
    return tags.length > 0 ? `Cut off at ${innerWidth} px: ${tags.join(' > ')}` : [];
  });

  // The security policy would stop these from running, but it is the second line of defence.
  const injected = document.querySelectorAll(
    '[data-attacked], body script:not([src]), [onerror], [href^="javascript:" i], [src^="javascript:" i]',
  );
  return [...cutOff, ...Array.from(injected, ({ outerHTML }) => `Injected: ${outerHTML.slice(0, 200)}`)];
}
