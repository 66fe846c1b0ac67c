/*
 * Measures the list of plans in three ways: the time from response to rows for a small and a large
 * day, the rows that a reload renders, and the weight of the scripts. It first moves plans in the
 * demo database onto fixed days, then weighs the scripts, times the visits and last counts renders
 * on the page that the final visit left open. That order matters, since timing clears the resource
 * entries that the weighing reads, and the renamed plan must come after the reload that brings
 * nothing new.
 */
import { gzipSync } from 'node:zlib';
import { medianWithZeros } from '@lib/numbers/statistics';
import type { Page } from '@playwright/test';
import type { Figure } from './runner/figure';
import { withBrowser } from './runner/with-browser';

const DAYS = { empty: '2040-01-02', fifty: '2040-02-01', fiveHundred: '2040-03-01' };
const SCREENFUL = 10;
const RUNS = 5;

export function measure(): Promise<Figure[]> {
  return withBrowser(
    async ({ page, url, demo }) => {
      const plans = demo.db
        .where('job-production-plans', { broker: demo.db.get('brokers', 1) })
        .filter((plan) => plan.get('start-on'));
      // Plans 0 to 499 go to the large day and 500 to 549 to the small one. With fewer than 550
      // plans, the small day is the one that falls short.
      for (const [index, plan] of plans.slice(0, 550).entries())
        plan.set({ 'start-on': index < 500 ? DAYS.fiveHundred : DAYS.fifty });

      const addressOf = (day: string) => `${url}/#/browse/branches/1/job-production-plans?startOn=${day}`;

      await page.goto(addressOf(DAYS.fifty));
      await page.locator('[data-plan]').first().waitFor();
      const kilobytes = await scriptKilobytes(page);

      const times = { fifty: [] as number[], fiveHundred: [] as number[] };
      for (let run = 0; run < RUNS; run++) {
        for (const size of ['fifty', 'fiveHundred'] as const) {
          await page.goto(addressOf(DAYS.empty));
          // The two addresses differ after the hash, so going there keeps the document alive. The
          // reload starts the client afresh, and a run finds nothing that an earlier one left in
          // memory.
          await page.reload();
          await page.getByText('No plans on this day').waitFor();
          times[size].push(await timeToScreenful(page, addressOf(DAYS[size])));
        }
      }

      await settled(page);
      const renderedByNothing = await rowsRenderedByReload(page);

      const changedId = (await page.locator('[data-plan]').first().getAttribute('data-plan')) ?? '';
      // The change is made in the database, behind the client's back, so the page learns of it
      // through the reload.
      demo.db.get('job-production-plans', changedId).set({ 'job-name': 'Renamed' });
      const renderedByChange = await rowsRenderedByReload(page);
      // A reload that missed the change would render 0 rows and pass the budget of 1, so this
      // stops the bench instead.
      if (!renderedByChange.includes(changedId)) throw new Error('The changed row was not drawn again');

      const [fifty, fiveHundred] = [medianWithZeros(times.fifty), medianWithZeros(times.fiveHundred)];

      return [
        { name: 'From the response to a screenful of 50 plans', value: fifty, budget: 500, unit: 'ms' },
        { name: 'The same for 500 plans, against 50', value: fiveHundred / fifty, budget: 2, unit: 'times' },
        {
          name: 'Rendered by a reload that brings nothing new',
          value: renderedByNothing.length,
          budget: 0,
          unit: 'rows',
        },
        { name: 'Rendered for one changed plan', value: renderedByChange.length, budget: 1, unit: 'rows' },
        {
          name: 'Gzipped JavaScript from a cold start to the list',
          value: kilobytes,
          budget: 700,
          unit: 'KB',
        },
      ];
    },
    { as: 'admin' },
  );
}

async function scriptKilobytes(page: Page): Promise<number> {
  const addresses = await page.evaluate(() =>
    performance
      .getEntriesByType('resource')
      .map(({ name }) => name)
      .filter((name) => name.endsWith('.js')),
  );
  // Node fetches the scripts again and compresses each on its own, which keeps the figure
  // independent of how the server encodes them.
  const scripts = await Promise.all(addresses.map(async (address) => (await fetch(address)).text()));

  return scripts.reduce((total, script) => total + gzipSync(script).length, 0) / 1024;
}

/** From the end of the first response with plans to the frame that has a screenful of rows. */
function timeToScreenful(page: Page, address: string): Promise<number> {
  return page.evaluate(
    async ([target, rowCount]) => {
      // Drops the entries of the empty day and the start, so that the search below sees requests
      // made from here on.
      performance.clearResourceTimings();
      const leftAt = performance.now();
      // Just the hash changes. A full page load would destroy this running function along with its
      // clock.
      location.href = target;
      while (document.querySelectorAll('[data-plan]').length < rowCount) {
        // The client itself gives a request up after a minute, and then says so.
        if (performance.now() - leftAt > 75_000) throw new Error(`No plans: ${document.body.innerText}`);
        // Checks once a frame, so the result is accurate to about one frame.
        await new Promise(requestAnimationFrame);
      }

      const shownAt = performance.now();
      // A day such as 2040-02-01 has ten characters and ends the address.
      const day = target.slice(-10);
      const response = performance
        .getEntriesByType('resource')
        .find(({ name }) => name.includes('/job-production-plans?') && name.includes(day));

      // Start plus duration is the end of the response: a request that starts at 120 ms, takes 80
      // ms and shows its rows at 260 ms gives 60 ms. Without a matching entry the result is not a
      // number.
      return response ? shownAt - (response.startTime + response.duration) : Number.NaN;
    },
    [address, SCREENFUL] as const,
  );
}

async function settled(page: Page): Promise<void> {
  await page.locator('button[aria-label="Reload"]:not([data-pending])').waitFor({ timeout: 120_000 });
}

/** React keeps an element's newest props on its node, and every render makes new ones. */
async function rowsRenderedByReload(page: Page): Promise<string[]> {
  // Maps each row and everything inside it to its props object. The map stays in the page, where
  // elements and props can still be compared by identity.
  const snapshot = () =>
    page.evaluateHandle(
      () =>
        new Map(
          [...document.querySelectorAll('[data-plan], [data-plan] *')].map((element) => [
            element,
            Object.entries(element).find(([key]) => key.startsWith('__reactProps'))?.[1] as unknown,
          ]),
        ),
    );

  const before = await snapshot();
  await page.getByRole('button', { name: 'Reload' }).click();
  // The pending mark has to be seen first. Otherwise the next wait could pass at once, before the
  // reload has begun.
  await page.locator('button[aria-label="Reload"][data-pending]').waitFor();
  await settled(page);

  return page.evaluate(
    ([earlier, later]) => {
      // An element that is new since the first snapshot counts as rendered as well.
      const rendered = [...later].filter(
        ([element, props]) => !earlier.has(element) || earlier.get(element) !== props,
      );

      // Reduces elements to their rows: three changed cells in plan 7 give one entry, "7".
      return [
        ...new Set(
          rendered.map(([element]) => element.closest('[data-plan]')?.getAttribute('data-plan') ?? ''),
        ),
      ];
    },
    [before, await snapshot()] as const,
  );
}
