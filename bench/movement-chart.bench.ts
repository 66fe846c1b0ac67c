/*
 * Opens the movement chart of a driver on the live plan, sweeps the pointer across it and counts
 * the shapes whose props object changed. The list of shapes is taken once, before the sweep, so
 * both readings line up by index and shapes drawn later stay out of the count.
 */
import { livePlanOf } from '@demo/domains/truck-movements/live-plan';
import type { Figure } from './runner/figure';
import { propsOf } from './runner/props-of';
import { withBrowser } from './runner/with-browser';

const QUIET_MS = 2000;

export function measure(): Promise<Figure[]> {
  return withBrowser(
    async ({ page, url, demo }) => {
      await page.goto(
        `${url}/#/browse/branches/1/customers/1/job-production-plans/${livePlanOf(demo.db).id}`,
      );
      await page.getByRole('button', { name: 'Driver Movement' }).click({ timeout: 120_000 });
      await page.getByRole('combobox', { name: 'Driver' }).click();
      await page.getByRole('option').last().click();

      const chart = page.getByRole('figure', { name: 'Driver movement' });
      await page.getByRole('button', { name: 'Add Tickets' }).waitFor();
      await page.waitForTimeout(QUIET_MS);

      // The one shape that takes the pointer is the cursor's own.
      const shapes = await chart.evaluateHandle((figure) => [
        ...figure.querySelectorAll('path, line, text, rect:not([role])'),
      ]);
      const before = await shapes.evaluateHandle(propsOf);

      // Twenty stops at one height, from x = 100 to x = 480.
      for (let x = 100; x < 500; x += 20) await chart.hover({ position: { x, y: 140 } });
      // Without a tooltip, a sweep that missed the chart would also give 0 renders.
      await chart.getByRole('tooltip').waitFor();

      const after = await shapes.evaluateHandle(propsOf);
      // A shape counts if it had no props at first or holds another object now, even one with
      // equal contents.
      const value = await page.evaluate(
        ([first, second]) => first.filter((props, index) => !props || props !== second[index]).length,
        [before, after] as const,
      );

      return [
        {
          name: "Shapes of the movement chart's layers rendered by its cursor",
          value,
          budget: 0,
          unit: 'renders',
        },
      ];
    },
    { as: 'admin' },
  );
}
