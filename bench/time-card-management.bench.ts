import type { Figure } from './runner/figure';
import { propsOf } from './runner/props-of';
import { withBrowser } from './runner/with-browser';

const QUIET_MS = 3000;

export function measure(): Promise<Figure[]> {
  return withBrowser(
    async ({ page, url, demo }) => {
      const plan = demo.db.all('time-cards').at(-1)?.one('job-production-plan');
      const address = `browse/branches/${plan?.one('broker')?.id}/customers/${plan?.one('customer')?.id}/time-card-management`;
      await page.goto(`${url}/#/${address}?startOn=${plan?.text('start-on')}`);

      const table = page.getByRole('table', { name: 'Time cards' });
      await table.waitFor({ timeout: 120_000 });
      await page.waitForTimeout(QUIET_MS);

      const rows = await table.evaluateHandle((element) => [
        ...element.querySelectorAll('tbody tr:has(td + td)'),
      ]);
      const before = await rows.evaluateHandle(propsOf);

      // The card above the plans has a button of its own, and asks for other shifts.
      await Promise.all([
        page.waitForResponse(/related_tender_status/),
        page.getByRole('button', { name: 'Refresh' }).first().click(),
      ]);
      await page.waitForTimeout(QUIET_MS);

      const after = await rows.evaluateHandle(propsOf);
      const value = await page.evaluate(
        ([first, second]) => first.filter((props, index) => !props || props !== second[index]).length,
        [before, after] as const,
      );

      return [
        {
          name: 'Shift rows rendered by a management reload that brings nothing new',
          value,
          budget: 0,
          unit: 'renders',
        },
      ];
    },
    { as: 'admin' },
  );
}
