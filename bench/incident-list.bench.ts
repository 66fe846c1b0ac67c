/*
 * Compares how long 500 safety incidents take to show after the response with 50. The incidents of
 * each size belong to a customer of their own, so the lists don't mix. Five fresh loads give a
 * median for each size, and the ratio of the medians is the figure.
 */
import { range } from '@lib/lists/range';
import { medianWithZeros } from '@lib/numbers/statistics';
import type { Figure } from './runner/figure';
import { timeFromResponseToRows } from './runner/time-to-rows';
import { withBrowser } from './runner/with-browser';

const RUNS = 5;

export function measure(): Promise<Figure[]> {
  return withBrowser(
    async ({ page, url, demo: { db } }) => {
      const times: number[] = [];
      // This one day serves as both the start and the end of the range in the address. The
      // incidents start at 06:00 on day 0, so they fall within it.
      const day = db.calendar.day(0);
      // The client's own files alone would fill the usual 250 entries.
      await page.addInitScript(() => performance.setResourceTimingBufferSize(5000));

      for (const count of [50, 500]) {
        const customer = db.add('customers', { 'company-name': `${count} incidents`, broker: 1 });
        for (const number of range(1, count)) {
          db.add('safety-incidents', {
            subject: customer,
            broker: 1,
            customer,
            kind: 'near_miss',
            description: `Incident ${number}`,
            'start-at': db.calendar.at(0, '06:00'),
          });
        }
        const runs: number[] = [];

        for (let run = 0; run < RUNS; run++) {
          // The blank page in between forces a full load, which a change after the "#" alone would
          // not.
          await page.goto('about:blank');
          await page.goto(
            `${url}/#/browse/branches/1/customers/${customer.id}/management/incidents?startOn=${day}&endOn=${day}`,
          );
          runs.push(await timeFromResponseToRows(page, 'ul[aria-label="Incidents"] li', 'start-on-min'));
        }
        times.push(medianWithZeros(runs));
      }

      // The medians are in the order of the sizes above, so the first belongs to 50 and the second
      // to 500.
      const [fifty = 0, fiveHundred = 0] = times;
      return [
        {
          name: 'From the first response to a screenful of 500 incidents, against 50',
          value: fiveHundred / fifty,
          budget: 2,
          unit: 'times',
        },
      ];
    },
    { as: 'admin' },
  );
}
