/*
 * Measures the monitor of the live plan: what a poll and a moving pointer render, and how its
 * opening time grows from 60 tickets to 600. The render counts come first, on the plan as seeded.
 * Then tickets are added to the same database in two steps, and each step times several visits.
 * Since tickets are added and never taken away, the small size has to be measured before the large
 * one.
 */
import type { Rows } from '@demo/database/row';
import { haul } from '@demo/domains/tickets/tickets.seed';
import { livePlanOf } from '@demo/domains/truck-movements/live-plan';
import type { Locator } from '@playwright/test';
import type { Figure } from './runner/figure';
import { propsOf } from './runner/props-of';
import { withBrowser } from './runner/with-browser';

const QUIET_MS = 2000;
const VISITS = 3;

/** Gives the live plan as many tickets that count, spread over its day so far. */
function addTicketsUpTo(count: number, db: Rows): void {
  const plan = livePlanOf(db);
  // Rejected tickets stay out, so the total matches the number of loads that the page is later
  // expected to show.
  const countedTickets = plan
    .many('material-transactions')
    .filter((ticket) => ticket.text('status') !== 'rejected');
  const shifts = plan.many('job-schedule-shifts.accepted-broker-tender-job-schedule-shift');
  // The new loads copy the site and material of the first counted ticket, so the plan needs at
  // least one.
  const [materialSite, materialType] = [
    countedTickets[0]?.one('material-site'),
    countedTickets[0]?.one('material-type'),
  ];
  if (!materialSite || !materialType) throw new Error('The live plan has no loads');

  // Tops up to the total: after 60, a call for 600 adds 540. If there are enough already, this is
  // zero or less and the loop does not run.
  const missing = count - countedTickets.length;
  for (let index = 0; index < missing; index++) {
    // Spreads the loads evenly over the last 290 minutes: with 50 missing, the first lies 5.8
    // minutes back and the last 290.
    const at = db.calendar.minutesAfter((-290 * (index + 1)) / missing);
    const load = { at, tons: 1, ticketNumber: index, status: 'accepted', materialSite, materialType };
    // Deals the loads out to the shifts in turn. Without shifts nothing is added.
    const shift = shifts[index % shifts.length];
    if (shift) haul(load, plan, shift, undefined);
  }
}

export function measure(): Promise<Figure[]> {
  return withBrowser(
    async ({ page, url, demo }) => {
      const planId = livePlanOf(demo.db).id;
      const address = `${url}/#/browse/branches/1/monitor/job-production-plan-monitoring?planId=${planId}`;
      await page.goto(address);
      await page.getByText('Practical Surplus').waitFor({ timeout: 120_000 });

      // Waits for quiet, notes the elements, runs the act and counts those whose props object
      // differs afterwards. Elements that the act itself adds are not in the list and do not
      // count.
      async function rendersOf(within: Locator, selector: string, act: () => Promise<void>): Promise<number> {
        await page.waitForTimeout(QUIET_MS);
        const elements = await within.evaluateHandle(
          (root, inside) => [...root.querySelectorAll(inside)],
          selector,
        );
        const before = await elements.evaluateHandle(propsOf);
        await act();
        const after = await elements.evaluateHandle(propsOf);

        return page.evaluate(
          ([first, second]) => first.filter((props, index) => !props || props !== second[index]).length,
          [before, after] as const,
        );
      }

      const rows = await rendersOf(page.getByRole('table', { name: 'Tickets' }), 'tbody tr', async () => {
        await page.getByRole('button', { name: 'Pause' }).click();
        await page.getByRole('button', { name: 'Follow' }).click();
        // Part of the act, so that what Follow sets off has time to render before the second
        // reading.
        await page.waitForTimeout(QUIET_MS);
      });

      // The one shape that takes the pointer is the read-out's own.
      const chart = page.getByRole('figure', { name: 'Production against the plan' });
      const shapes = await rendersOf(chart, 'path, line, text, rect:not([role])', async () => {
        for (let x = 100; x < 500; x += 20) await chart.hover({ position: { x, y: 60 } });
        await chart.getByRole('tooltip').waitFor();
      });

      async function openWith(ticketCount: number): Promise<number> {
        addTicketsUpTo(ticketCount, demo.db);
        const times: number[] = [];

        for (let visit = 0; visit < VISITS; visit++) {
          // Leaves the plan first, so its old content cannot satisfy the waits below.
          await page.goto(`${url}/#/browse/branches/1/monitor`);
          await page.getByRole('heading', { name: 'Monitor', exact: true }).waitFor();
          const start = Date.now();
          await page.goto(address);
          // The exact number of loads shows that the added tickets have arrived, not just the page
          // around them.
          await page.getByText(`${ticketCount} loads`).waitFor({ timeout: 120_000 });
          await page.getByRole('table', { name: 'Tickets' }).waitFor();
          times.push(Date.now() - start);
        }

        // The quickest visit is the one least disturbed by other work: 900, 700 and 750 ms give
        // 700.
        return Math.min(...times);
      }
      const small = await openWith(60);
      const large = await openWith(600);

      return [
        {
          name: 'First screenful of a plan with 600 tickets, against one with 60',
          value: large / small,
          budget: 3,
          unit: 'times',
        },
        {
          name: 'Ticket rows rendered by a poll that brings nothing new',
          value: rows,
          budget: 0,
          unit: 'renders',
        },
        {
          name: "Shapes of the production chart's layers rendered by the pointer",
          value: shapes,
          budget: 0,
          unit: 'renders',
        },
      ];
    },
    { as: 'admin' },
  );
}
