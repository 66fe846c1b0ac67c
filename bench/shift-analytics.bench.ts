import { range } from '@lib/lists/range';
import { medianWithZeros } from '@lib/numbers/statistics';
import type { Page } from '@playwright/test';
import { metrics } from '@records/summaries/metrics';
import type { Figure } from './runner/figure';
import { withBrowser } from './runner/with-browser';

const SCREENFUL = 20;
const RUNS = 5;

export function measure(): Promise<Figure[]> {
  return withBrowser(
    async ({ page, url, demo }) => {
      async function timeFor(rowCount: number): Promise<number> {
        demo.faults.add({
          method: 'POST',
          path: '/v1/shift-summaries',
          status: 201,
          body: answerOf(rowCount),
          times: 1,
        });

        await page.goto(`${url}/#/monitor`);
        await page.reload();
        await page.getByRole('navigation', { name: 'Page directory' }).waitFor();
        return timeToScreenful(page, `${url}/#/monitor/admin/shifts?levels=driver`);
      }

      const [few, many]: [number[], number[]] = [[], []];
      for (let run = 0; run < RUNS; run++) {
        few.push(await timeFor(50));
        many.push(await timeFor(2000));
      }

      const fifty = medianWithZeros(few);

      return [
        { name: 'From the answer to a screenful of 50 rows', value: fifty, budget: 500, unit: 'ms' },
        {
          name: 'The same for 2,000 rows, against 50',
          value: medianWithZeros(many) / fifty,
          budget: 2,
          unit: 'times',
        },
      ];
    },
    { as: 'admin' },
  );
}

function answerOf(rowCount: number): string {
  const columns = Object.keys(metrics);
  const values = range(1, rowCount).map((id) => [
    id,
    `Driver ${id}`,
    ...columns.map((_, index) => ((id * index) % 97) / 7),
  ]);
  const attributes = { 'group-by': ['driver'], headers: ['driver', 'driver_name', ...columns], values };

  return JSON.stringify({ data: { type: 'shift-summaries', id: '1', attributes } });
}

function timeToScreenful(page: Page, address: string): Promise<number> {
  return page.evaluate(
    async ([target, rowCount]) => {
      performance.clearResourceTimings();
      location.href = target;
      while (document.querySelectorAll('tbody tr').length < rowCount)
        await new Promise(requestAnimationFrame);

      const shownAt = performance.now();
      const answer = performance
        .getEntriesByType('resource')
        .find(({ name }) => name.includes('/shift-summaries'));

      return answer ? shownAt - (answer.startTime + answer.duration) : Number.NaN;
    },
    [address, SCREENFUL] as const,
  );
}
