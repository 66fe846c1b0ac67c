/*
 * Checks that driver revenue rows already on screen keep their props when a further page of driver
 * days arrives. Faults on the demo server slow those pages down and hold back other answers, so
 * that the new page is the change between the two snapshots.
 */
import type { Figure } from './runner/figure';
import { propsOf } from './runner/props-of';
import { withBrowser } from './runner/with-browser';

const PAGE_DELAY_MS = 3000;
/** With those that stand for rows further down. */
const ROWS = 'tbody tr';
const DRAWN_ROWS = `${ROWS}:has(td + td)`;

export function measure(): Promise<Figure[]> {
  return withBrowser(
    async ({ page, url, demo }) => {
      // Each page of driver days comes alone, and neither their shortfalls nor their cards' lines come at all.
      demo.faults.hold({ path: 'shortfall_calculation_details' });
      // The delay leaves time to take the first snapshot and the row count before the next page
      // lands.
      demo.faults.add({ path: '/v1/trucker-shift-sets', delay: PAGE_DELAY_MS });
      demo.faults.hold({ path: '/v1/service-type-unit-of-measure-quantities' });

      await page.goto(`${url}/#/browse/branches/1/truckers/1/monitor/driver-revenue-report`);
      const table = page.getByRole('table', { name: 'Driver Days' });
      await table.waitFor({ timeout: 120_000 });

      const rows = await table.evaluateHandle(
        (element, selector) => [...element.querySelectorAll(selector)],
        DRAWN_ROWS,
      );
      const before = await rows.evaluateHandle(propsOf);
      const count = await page.locator(ROWS).count();
      await page.waitForFunction(
        ([selector, earlier]) => document.querySelectorAll(selector).length > earlier,
        [ROWS, count] as const,
        { timeout: 60_000 },
      );

      const after = await rows.evaluateHandle(propsOf);
      const value = await page.evaluate(
        ([first, second]) => first.filter((props, index) => !props || props !== second[index]).length,
        [before, after] as const,
      );

      return [
        {
          name: 'Earlier rows of driver revenue rendered by a further page',
          value,
          budget: 0,
          unit: 'renders',
        },
      ];
    },
    { as: 'admin' },
  );
}
