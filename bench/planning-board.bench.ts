/*
 * Checks that the planning board keeps its DOM small at four scroll positions and that a drag
 * leaves the other cards and days alone. It waits for the network to go quiet before it counts,
 * because late pages of plans would add elements and renders. The drag is still under way at the
 * second reading, so what a drop would render is not measured.
 */
import type { Page } from '@playwright/test';
import type { Figure } from './runner/figure';
import { propsOf } from './runner/props-of';
import { withBrowser } from './runner/with-browser';

const QUIET_MS = 2000;
const SCROLL_MS = 1000;
const DRAWN = '[data-plan-id], [data-date]';

/** The plans come page by page, and each page rightly renders the days again. */
function watchRequests(page: Page): () => Promise<void> {
  let [started, ended] = [0, 0];

  page.on('request', () => started++);
  page.on('requestfinished', () => ended++).on('requestfailed', () => ended++);

  return async () => {
    // Ends after a pause in which no request started and none is left open. If 12 had started
    // before the pause and 14 after it, another round follows; the -1 forces a first one.
    for (let seen = -1; seen !== started || ended !== started;) {
      seen = started;
      await page.waitForTimeout(QUIET_MS);
      await page.evaluate(() => new Promise(requestAnimationFrame));
    }
  };
}

export function measure(): Promise<Figure[]> {
  return withBrowser(
    async ({ page, url }) => {
      // Listens before the first navigation; a request that started earlier would be missing from
      // the counts, and they might not match.
      const whenQuiet = watchRequests(page);

      await page.goto(`${url}/#/browse/branches/1/job-production-plans/schedule`);
      await page.waitForSelector('[data-plan-id]', { timeout: 120_000 });
      await whenQuiet();

      const elementCounts = [];
      // Goes from the bottom to the top, which is where the drag then begins.
      for (const share of [1, 0.5, 0.25, 0]) {
        await page.evaluate((part) => window.scrollTo(0, document.body.scrollHeight * part), share);
        await page.waitForTimeout(SCROLL_MS);
        elementCounts.push(await page.locator('*').count());
      }

      const elements = await page.evaluateHandle(
        (selector) => [...document.querySelectorAll(selector)],
        DRAWN,
      );
      const before = await elements.evaluateHandle(propsOf);

      await page
        .locator('[data-plan-id]')
        .first()
        .hover({ position: { x: 60, y: 30 } });
      await page.mouse.down();
      // Many small steps let the card pass over the board as under a hand, in place of a single
      // jump.
      await page.mouse.move(1300, 500, { steps: 40 });
      // The text shows that the drag has begun and found a target, so a count of 0 cannot come
      // from a drag that failed to start.
      await page.locator('[data-drag-cargo]', { hasText: /Move to|only be copied/ }).waitFor();

      const after = await elements.evaluateHandle(propsOf);
      // Includes the dragged card, which the figure below subtracts: a count of 1 becomes 0.
      const renderedCount = await page.evaluate(
        ([first, second]) => first.filter((props, index) => !props || props !== second[index]).length,
        [before, after] as const,
      );

      return [
        {
          name: 'Elements on a board of 15 days, wherever it is scrolled to',
          value: Math.max(...elementCounts),
          budget: 6000,
          unit: 'elements',
        },
        {
          name: 'Cards and days rendered by a drag across the board, besides the dragged card',
          value: renderedCount - 1,
          budget: 0,
          unit: 'renders',
        },
      ];
    },
    { as: 'admin' },
  );
}
