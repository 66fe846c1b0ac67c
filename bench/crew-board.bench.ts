/*
 * Measures how the crew board in a real browser copes with a reload, a drag and a tenfold crew.
 * The measure function adds both crews before the board first opens, waits until requests stop,
 * and then takes both render counts from one fixed list of cells on that one page. Only afterwards
 * does timeFirstScreenful navigate away, since those cell handles belong to the loaded document.
 * Its two medians, for 20 people by 7 days and 200 by 28, become a ratio, so the speed of the
 * machine largely cancels out.
 */
import type { Rows } from '@demo/database/row';
import type { Page } from '@playwright/test';
import type { Figure } from './runner/figure';
import { propsOf } from './runner/props-of';
import { withBrowser } from './runner/with-browser';

const QUIET_MS = 2000;
const ROUNDS = 5;
const CELLS = '[data-date]';
const BOARD = '/#/browse/branches/1/customers/1/board';

/** A classification with that many people, each of them with a row of their own. */
function hire(db: Rows, count: number): string {
  const classification = db.add('labor-classifications', {
    name: `Crew of ${count}`,
    abbreviation: `C${count}`,
  });

  for (let index = 0; index < count; index++) {
    const user = db.add('users', { name: `Hand ${index}` });
    db.add('laborers', {
      user,
      organization: 'Customer|1',
      nickname: `Hand ${index}`,
      'labor-classification': classification,
    });
  }
  return classification.id;
}

/** From the click on a link to the first paint of the rows. The records are there by then, as they are for a user who returns. */
async function timeFirstScreenful(page: Page, url: string, query: string): Promise<number> {
  // Five rounds give an odd number of times, so the middle one after sorting, index 2, is the true
  // median and one slow round can't shift it.
  const times = [];

  for (let round = 0; round < ROUNDS; round++) {
    await page.goto(`${url}/#/browse/branches/1/customers/1/job-sites`);
    await page.waitForTimeout(QUIET_MS);

    times.push(
      await page.evaluate(
        async (address) => {
          // The clock runs inside the page, so the round trip between the test process and the
          // browser is not part of the time.
          const start = performance.now();
          // The address arrives without its leading "/#", because assigning to location.hash puts
          // the "#" back.
          location.hash = address;

          // Both crews number their people from 0, so one selector serves either crew. After 30
          // seconds the loop gives up and the round counts with about that time instead of
          // failing.
          while (!document.querySelector('[aria-label^="Hand 0,"]') && performance.now() - start < 30_000)
            await new Promise(requestAnimationFrame);
          // Frame callbacks run before their frame is painted, so one more frame is needed for the
          // rows just found to reach the screen.
          await new Promise(requestAnimationFrame);
          return performance.now() - start;
        },
        `${BOARD.slice(2)}?${query}`,
      ),
    );
  }
  return times.toSorted((a, b) => a - b)[Math.floor(ROUNDS / 2)] ?? 0;
}

export function measure(): Promise<Figure[]> {
  return withBrowser(
    async ({ page, url, demo }) => {
      const { calendar } = demo.db;
      const [few, many] = [hire(demo.db, 20), hire(demo.db, 200)];

      // On a busy machine a long load pauses between its pages, and what comes later would be counted.
      const untilLoaded = async () => {
        // Starting at -1 forces at least one wait. The loop ends once 6 seconds pass without a new
        // request: a count of 40 that is still 40 after the wait stops it, while 41 starts another
        // round.
        for (let count = -1; count !== demo.requests.length;) {
          count = demo.requests.length;
          await page.waitForTimeout(3 * QUIET_MS);
        }
      };

      await page.goto(`${url}${BOARD}`);
      await page.locator('[data-plan-id]').first().waitFor({ timeout: 120_000 });
      await untilLoaded();

      const cells = await page.evaluateHandle((selector) => [...document.querySelectorAll(selector)], CELLS);
      const countRenders = async (act: () => Promise<void>) => {
        // The snapshots stay in the page as handles, because sending them to the test process
        // would copy the objects and lose the identity that the comparison rests on.
        const before = await cells.evaluateHandle(propsOf);
        await act();
        const after = await cells.evaluateHandle(propsOf);

        // A cell counts when its props are a different object than before, even with equal
        // contents. Missing props count as well, so a failed reading can't pass for zero renders.
        return await page.evaluate(
          ([first, second]) => first.filter((props, index) => !props || props !== second[index]).length,
          [before, after] as const,
        );
      };

      const byReload = await countRenders(async () => {
        await page.getByRole('button', { name: 'Reload' }).click();
        await untilLoaded();
      });

      // The mouse button is still down at the second snapshot, so this covers picking up and
      // moving, but not the release.
      const byDrag = await countRenders(async () => {
        await page.locator('[data-plan-id]').first().hover();
        await page.mouse.down();
        await page.mouse.move(1200, 600, { steps: 40 });
        await page.locator('[data-drag-cargo]').waitFor();
      });
      await page.keyboard.press('Escape');
      await page.mouse.up();

      // Both ends belong to the range, hence the minus one: days(7) runs from today to
      // calendar.day(6).
      const days = (count: number) => `startOn=${calendar.today}&endOn=${calendar.day(count - 1)}`;
      const small = await timeFirstScreenful(page, url, `classification=${few}&${days(7)}`);
      const large = await timeFirstScreenful(page, url, `classification=${many}&${days(28)}`);

      return [
        {
          name: 'Cells rendered by a reload that brings nothing new',
          value: byReload,
          budget: 0,
          unit: 'renders',
        },
        { name: 'Cells rendered by a drag across the crew board', value: byDrag, budget: 0, unit: 'renders' },
        {
          name: 'First screenful of 200 rows by 28 days, against 20 by 7',
          value: large / small,
          budget: 2,
          unit: 'times',
        },
      ];
    },
    { as: 'admin' },
  );
}
