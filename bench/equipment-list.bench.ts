/*
 * Compares how long a list of 1,000 pieces of equipment takes to show its rows after the response
 * with a list of 100. Each size gets a customer of its own, five fresh page loads and a median,
 * and the two medians form the ratio.
 */
import { range } from '@lib/lists/range';
import { medianWithZeros } from '@lib/numbers/statistics';
import type { Figure } from './runner/figure';
import { timeFromResponseToRows } from './runner/time-to-rows';
import { withBrowser } from './runner/with-browser';

const RUNS = 5;
const PANE_ROW = 'nav[aria-label="Equipment"] li';

export function measure(): Promise<Figure[]> {
  return withBrowser(
    async ({ page, url, demo: { db } }) => {
      const times: number[] = [];
      // The client's own files alone would fill the usual 250 entries.
      await page.addInitScript(() => performance.setResourceTimingBufferSize(5000));

      for (const count of [100, 1000]) {
        const organization = db.add('customers', { 'company-name': `Fleet of ${count}`, broker: 1 });
        // Only the first piece is kept, to build the address that opens the list beside it. The
        // classifications cycle through 3 to 6.
        const [first] = range(1, count).map((number) =>
          db.add('equipments', {
            organization,
            nickname: `Machine ${number}`,
            'equipment-classification': 3 + (number % 4),
          }),
        );
        const runs: number[] = [];

        for (let run = 0; run < RUNS; run++) {
          // Addresses that differ only after the "#" don't load a new document, so the detour over
          // a blank page makes each run start from nothing.
          await page.goto('about:blank');
          await page.goto(`${url}/#/browse/branches/1/customers/${organization.id}/equipments/${first?.id}`);
          runs.push(await timeFromResponseToRows(page, PANE_ROW, '/v1/equipments?'));
        }
        times.push(medianWithZeros(runs));
      }

      const [hundred = 0, thousand = 0] = times;
      return [
        {
          name: 'From the first response to a screenful of 1,000 pieces, against 100',
          value: thousand / hundred,
          budget: 2,
          unit: 'times',
        },
      ];
    },
    { as: 'admin' },
  );
}
