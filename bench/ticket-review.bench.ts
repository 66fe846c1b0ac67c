import { addLiveTicket, liveShiftOf } from '@demo/domains/tickets/add-live-ticket';
import { range } from '@lib/lists/range';
import { medianWithZeros } from '@lib/numbers/statistics';
import type { Figure } from './runner/figure';
import { propsOf } from './runner/props-of';
import { timeFromResponseToRows } from './runner/time-to-rows';
import { withBrowser } from './runner/with-browser';

const RUNS = 5;
const TABLE = 'table[aria-label="Tickets"]';
const ROW = `${TABLE} tbody tr`;
const TICKETS = '/v1/material-transactions?';
const QUIET_MS = 3000;

export function measure(): Promise<Figure[]> {
  return withBrowser(
    async ({ page, url, demo: { db } }) => {
      const times: number[] = [];
      const source = liveShiftOf(db).one('seller-operations-contact');
      // The client's own files alone would fill the usual 250 entries.
      await page.addInitScript(() => performance.setResourceTimingBufferSize(5000));

      const buyer = db.add('customers', { 'company-name': 'Buyer of 1,000', broker: 1 });
      for (const _ of range(1, 1000))
        addLiveTicket(db, 'submitted', { source, trip: null, 'sales-customer': buyer });

      for (let run = 0; run < RUNS; run++) {
        await page.goto('about:blank');
        await page.goto(`${url}/#/browse/branches/1/customers/${buyer.id}/material-transactions`);
        times.push(await timeFromResponseToRows(page, ROW, TICKETS));
      }

      // The next poll of the list brings nothing. It is due after minutes, which a clock of our own skips.
      await page.clock.install({ time: db.calendar.now });
      await page.reload();
      // Only the rows near the view are drawn, but the table says how many it has.
      await page.waitForFunction(
        (table) => Number(document.querySelector(table)?.ariaRowCount) >= 1000,
        TABLE,
      );
      await page.waitForTimeout(QUIET_MS);
      const rows = await page.evaluateHandle((row) => [...document.querySelectorAll(row)], ROW);
      const before = await rows.evaluateHandle(propsOf);

      const polled = page.waitForResponse(/updated.at.min/);
      await page.clock.fastForward('05:00');
      await polled;
      await page.waitForTimeout(QUIET_MS);

      const after = await rows.evaluateHandle(propsOf);
      const rendered = await page.evaluate(
        ([first, second]) => first.filter((props, index) => !props || props !== second[index]).length,
        [before, after] as const,
      );

      return [
        {
          name: 'From the first response to a screenful of 1,000 tickets',
          value: medianWithZeros(times),
          budget: 300,
          unit: 'ms',
        },
        {
          name: 'Rows of 1,000 tickets rendered by a poll that brings nothing new',
          value: rendered,
          budget: 0,
          unit: 'renders',
        },
      ];
    },
    { as: 'admin' },
  );
}
