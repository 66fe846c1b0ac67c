import type { Page } from '@playwright/test';
import type { Tab } from './tab';

const CLIPPING =
  'main .overflow-clip, [role="menu"], [role="listbox"], [role$="dialog"], [role$="dialog"] :is(.overflow-clip, .overflow-y-auto)';

/** Chromium says this even while the sanitiser reads a text in a document that runs nothing. `injections` tells. */
const HANDLER_REPORT = /^Console: .*inline event handler/;

/** What is wrong with a page that shows hostile texts, at its present width. */
export async function hostileTextProblems({ page, watcher }: Tab): Promise<string[]> {
  const problems = (await watcher.problems()).filter((problem) => !HANDLER_REPORT.test(problem));

  return [...problems, ...(await cutOffContent(page)), ...(await injections(page))];
}

/** The security policy would stop these from running, but it is the second line of defence. */
function injections(page: Page): Promise<string[]> {
  return page
    .locator(
      '[data-attacked], body script:not([src]), [onerror], [href^="javascript:" i], [src^="javascript:" i]',
    )
    .evaluateAll((elements) => elements.map((element) => `Injected: ${element.outerHTML.slice(0, 200)}`));
}

/** A card or a dialog clips what it holds, so a row that is too wide loses its buttons without making the page scroll. */
async function cutOffContent(page: Page): Promise<string[]> {
  // In its first frame a dialog is drawn smaller than what it holds.
  await page.evaluate(async () => {
    await Promise.allSettled(document.getAnimations().map(({ finished }) => finished));
  });

  return page.locator(CLIPPING).evaluateAll((cards) =>
    cards.flatMap((card) => {
      if (card.closest('body > :not(#root)') && card.getBoundingClientRect().right > innerWidth + 1)
        return `Leaves the window at ${innerWidth} px: ${card.outerHTML.slice(0, 200)}`;

      const edge = card.getBoundingClientRect().right + 8;

      const sticksOut = (element: Element) => {
        const { left, right } = element.getBoundingClientRect();
        return (
          (getComputedStyle(element).overflowX === 'visible' ? left + element.scrollWidth : right) > edge
        );
      };

      const trail: Element[] = [];
      for (let next = [...card.children].find(sticksOut); next; next = [...next.children].find(sticksOut))
        trail.push(next);

      const tags = trail
        .slice(-3)
        .map((element) => `${element.localName}.${element.getAttribute('class') ?? ''}`);
      return tags.length > 0 ? `Cut off at ${innerWidth} px: ${tags.join(' > ')}` : [];
    }),
  );
}
