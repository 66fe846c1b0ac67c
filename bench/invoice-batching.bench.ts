/*
 * Measures the page for batching invoices in two ways: the time from the last response to the
 * first rows, for 500 invoices against 50, and the number of rows drawn again when one is ticked.
 * The batch status in the address picks the size, so timeFor runs the same steps for both. The
 * tick comes after the timed runs and uses the page that the last of them left open, with the 500
 * invoices.
 */
import { range } from '@lib/lists/range';
import { medianWithZeros } from '@lib/numbers/statistics';
import type { Figure } from './runner/figure';
import { withBrowser } from './runner/with-browser';

const RUNS = 5;
const ROWS = 'ul[aria-label="Invoices"] > li';

export function measure(): Promise<Figure[]> {
  return withBrowser(
    async ({ page, url, demo: { db } }) => {
      const parties = {
        buyer: db.get('customers', 1),
        seller: db.get('brokers', 1),
        'invoice-date': db.calendar.today,
      };

      // Numbers 1 to 50 become failed and 51 to 550 revised, which makes 50 and 500.
      for (const index of range(1, 550))
        db.add('broker-invoices', {
          ...parties,
          'broker-batching-status': index <= 50 ? 'failed' : 'revised',
        });

      async function timeFor(status: string): Promise<number> {
        await page.goto(`${url}/#/browse/branches/1/invoices`);
        // The previous run left the same document open at another hash, so only a reload drops
        // what it held in memory.
        await page.reload();
        await page.getByRole('list', { name: 'Kinds of invoice' }).waitFor();

        return page.evaluate(
          async ([address, rows]) => {
            // Old entries go, so that the search below can't pick a response from before this
            // navigation.
            performance.clearResourceTimings();
            location.href = address;
            while (document.querySelectorAll(rows).length < 15) await new Promise(requestAnimationFrame);

            // Start plus duration is the moment the latest invoice response ended, so the server's
            // own time is left out. Without such a response the result is NaN.
            const response = performance
              .getEntriesByType('resource')
              .findLast(({ name }) => name.includes('/broker-invoices'));
            return response ? performance.now() - (response.startTime + response.duration) : Number.NaN;
          },
          [`${url}/#/browse/branches/1/invoices/create-batch?batch-status=${status}`, ROWS] as const,
        );
      }

      const [few, many]: [number[], number[]] = [[], []];
      for (let run = 0; run < RUNS; run++) {
        few.push(await timeFor('failed'));
        many.push(await timeFor('revised'));
      }

      // React writes a check box's name anew whenever it draws it, so every row that is drawn shows as a change.
      const rowsDrawn = await page.evaluate(async (rows) => {
        const touched = new Set<Element>();
        const watcher = new MutationObserver((changes) => {
          for (const { target } of changes) {
            // The search starts at the parent, so changes to something inside a row count, but not
            // those whose target is the row itself.
            const row = target.parentElement?.closest(rows);
            if (row) touched.add(row);
          }
        });

        watcher.observe(document.body, { subtree: true, attributes: true, childList: true });
        document.querySelector<HTMLElement>(`${rows} input`)?.click();
        // Observers report in a microtask, so by the next frame the changes made by the click have
        // been collected.
        await new Promise(requestAnimationFrame);
        return touched.size;
      }, ROWS);

      return [
        {
          name: 'From the last response to a screenful of 500 batchable invoices, against 50',
          value: medianWithZeros(many) / medianWithZeros(few),
          budget: 2,
          unit: 'times',
        },
        { name: 'Rows drawn when one is ticked', value: rowsDrawn, budget: 1, unit: 'rows' },
      ];
    },
    { as: 'admin' },
  );
}
