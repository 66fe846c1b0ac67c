/*
 * Measures how long a lineup takes to show its first card, for 20 and for 200 plans, and how many
 * shift rows are drawn again when one shift is assigned. The lineUp function builds both lineups
 * from existing plans, and timeToScreenful then visits them in turn. The assignment comes last,
 * because it changes the small lineup that the times depend on.
 */
import type { Row } from '@demo/database/row';
import type { Page } from '@playwright/test';
import type { Figure } from './runner/figure';
import { propsOf } from './runner/props-of';
import { withBrowser } from './runner/with-browser';

const SIZES = { small: 20, large: 200 };
const SCREENFUL = 1;
/** The number of runs. The fastest one counts, because other work on the machine can only slow a run down. */
const RUNS = 5;
const CARD = 'ul[aria-label="Plans"] > li a';
const PATIENCE_MS = 60_000;
const ROW = 'ul[aria-label="Shifts"] > li';

export function measure(): Promise<Figure[]> {
  return withBrowser(
    async ({ page, url, demo }) => {
      const { db } = demo;
      // Only plans that already have a shift are taken.
      const plans = db.all('job-production-plans').filter((plan) => plan.one('job-schedule-shifts'));
      // The slices, 0 to 19 and 20 to 219, don't overlap, so building the large lineup takes no
      // plans away from the small one. Each lineup also has its own day, 400 and 401.
      const [small, large] = [
        plans.slice(0, SIZES.small),
        plans.slice(SIZES.small, SIZES.small + SIZES.large),
      ].map((some, index) => lineUp(some, db.calendar.at(400 + index, '06:00')));
      const addressOf = (lineup: Row | undefined) =>
        `${url}/#/browse/branches/1/customers/1/lineups/${lineup?.id}`;

      const times = { small: [] as number[], large: [] as number[] };
      for (let run = 0; run < RUNS; run++) {
        for (const [size, lineup] of [
          ['small', small],
          ['large', large],
        ] as const) {
          await page.goto(`${url}/#/browse/branches/1/customers/1/lineups`);
          // The reload starts a new document, so a run can't profit from records that an earlier
          // one left in memory.
          await page.reload();
          await page.getByRole('heading', { name: 'Lineups' }).waitFor();
          times[size].push(await timeToScreenful(page, addressOf(lineup)));
        }
      }

      // If any run has timed out with NaN, the minimum is NaN too, so a timeout is not hidden by
      // faster runs.
      const [ofSmall, ofLarge] = [Math.min(...times.small), Math.min(...times.large)];
      return [
        { name: 'A screenful of a lineup of 20 plans', value: ofSmall, budget: 3000, unit: 'ms' },
        { name: 'The same of 200 plans, against 20', value: ofLarge / ofSmall, budget: 2, unit: 'times' },
        {
          name: 'Rendered by assigning one shift, besides its own row',
          value: await rowsRenderedByAssigning(page, addressOf(small)),
          budget: 0,
          unit: 'rows',
        },
      ];
    },
    { as: 'admin' },
  );
}

function lineUp(plans: readonly Row[], startAt: string): Row {
  // The list must not be empty: the database is taken from its first plan, and the cast only
  // quiets the type checker.
  const [{ db }] = plans as [Row];
  const lineup = db.add('lineups', {
    customer: 1,
    name: `${plans.length} plans`,
    'start-at-min': startAt,
    'start-at-max': db.calendar.minutesAfter(600, startAt),
  });

  for (const plan of plans) {
    // A link to an earlier lineup goes first, so the plan is not in two lineups at once.
    plan.one('lineup-job-production-plan')?.remove();
    db.add('lineup-job-production-plans', { lineup, 'job-production-plan': plan });
    // A plan whose shifts are all accepted would not show.
    db.add('job-schedule-shifts', { job: plan.one('zombie-job'), 'start-at': startAt });
  }

  return lineup;
}

function timeToScreenful(page: Page, address: string): Promise<number> {
  return page.evaluate(
    async ([target, selector, count, patience]) => {
      // Timing and polling both happen in the page, once per frame, so messages to the test
      // process add nothing. The constants are passed in because the function can't see this
      // module from there.
      const start = performance.now();
      location.href = target;
      while (document.querySelectorAll(selector).length < count) {
        if (performance.now() - start > patience) return Number.NaN;
        await new Promise(requestAnimationFrame);
      }

      return performance.now() - start;
    },
    [address, CARD, SCREENFUL, PATIENCE_MS] as const,
  );
}

/** React keeps an element's newest props on its node, and every render makes new ones. */
async function rowsRenderedByAssigning(page: Page, address: string): Promise<number> {
  await page.goto(address);
  const assign = page
    .getByRole('list', { name: 'Shifts' })
    .getByRole('button', { name: 'Assign', exact: true });
  await assign.first().waitFor();
  // Gives late answers time to be drawn before anything is compared.
  await page.waitForTimeout(3000);

  await assign.first().click();
  const dialog = page.getByRole('dialog');
  await dialog.getByRole('combobox', { name: 'Trucker' }).click();
  await page.getByRole('option').nth(1).click();

  // The rows are collected after the dialog has been filled in, so what opening it and choosing a
  // trucker draws is not counted.
  const rows = await page.evaluateHandle((all) => [...document.querySelectorAll(all)], ROW);
  const before = await rows.evaluateHandle(propsOf);
  await dialog.getByRole('button', { name: 'Assign', exact: true }).click();
  await dialog.waitFor({ state: 'hidden' });
  // The dialog may close before the last answers to the assignment are in, and the rows they draw
  // should count too.
  await page.waitForTimeout(3000);
  const after = await rows.evaluateHandle(propsOf);

  const count = await page.evaluate(
    ([first, second]) => first.filter((props, index) => !props || props !== second[index]).length,
    [before, after] as const,
  );
  // The assigned row has to be drawn again, so it is taken off: a count of 1 gives 0, which meets
  // the budget.
  return count - 1;
}
