import { livePlanOf } from '@demo/domains/truck-movements/live-plan';
import type { Locator } from '@playwright/test';
import type { Figure } from './runner/figure';
import { propsOf } from './runner/props-of';
import { withBrowser } from './runner/with-browser';

const QUIET_MS = 2000;

export function measure(): Promise<Figure[]> {
  return withBrowser(
    async ({ page, url, demo }) => {
      const planId = livePlanOf(demo.db).id;
      await page.goto(`${url}/#/browse/branches/1/monitor/job-production-plan-monitoring?planId=${planId}`);
      await page.getByText('Practical Surplus').waitFor({ timeout: 120_000 });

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
        await page.waitForTimeout(QUIET_MS);
      });

      // The one shape that takes the pointer is the read-out's own.
      const chart = page.getByRole('figure', { name: 'Production against the plan' });
      const shapes = await rendersOf(chart, 'path, line, text, rect:not([role])', async () => {
        for (let x = 100; x < 500; x += 20) await chart.hover({ position: { x, y: 60 } });
        await chart.getByRole('tooltip').waitFor();
      });

      return [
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
