/*
 * Measures how soon a report of shift summaries shows a screenful, and how much that time grows
 * from 50 rows to 2,000. The rows are made up, with a column for each entry of `metrics`.
 */
import { metrics } from '@records/summaries/metrics';
import type { Figure } from './runner/figure';
import { timesFromSummary } from './runner/time-from-summary';
import { withBrowser } from './runner/with-browser';

const COLUMNS = Object.keys(metrics);

export function measure(): Promise<Figure[]> {
  return withBrowser(
    async (bench) => {
      const report = {
        type: 'shift-summaries',
        address: '/monitor/admin/shifts?levels=driver',
        groupBy: ['driver'],
        headers: ['driver', 'driver_name', ...COLUMNS],
        // Spreads repeatable values from 0 to about 13.7: driver 10 in column 12 gets 120 % 97 =
        // 23, and 23 / 7 is about 3.29.
        rowOf: (id: number) => [id, `Driver ${id}`, ...COLUMNS.map((_, index) => ((id * index) % 97) / 7)],
      };
      const [fifty = 0, many = 0] = await timesFromSummary(bench, report, [50, 2000]);

      return [
        { name: 'From the response to a screenful of 50 rows', value: fifty, budget: 500, unit: 'ms' },
        { name: 'The same for 2,000 rows, against 50', value: many / fifty, budget: 2, unit: 'times' },
      ];
    },
    { as: 'admin' },
  );
}
