/*
 * Compares how fast the job history shows 2,000 plans with 50. The rows are made up from the
 * column functions here instead of being added to the database, and timesFromSummary gets the
 * report's description and both sizes.
 */
import type { Figure } from './runner/figure';
import { timesFromSummary } from './runner/time-from-summary';
import { withBrowser } from './runner/with-browser';

/** With the cells of a plan. */
const COLUMNS: Readonly<Record<string, (id: number) => unknown>> = {
  // Each cell follows from the id alone, so every run gets the same rows. Planner and planner name
  // use the same remainder and stay in step: plan 25 has planner 1 and "Planner 1".
  plan: (id) => id,
  date: () => '2026-05-04',
  job_name: (id) => `Job ${id}`,
  job_number: (id) => `24-${id}`,
  planner: (id) => id % 12,
  planner_name: (id) => `Planner ${id % 12}`,
  customer: () => 1,
  broker: () => 1,
  cycle_minutes_decile_avg: (id) => 40 + (id % 31),
  segment_net_productive_cycle_minutes_min_avg: () => 50,
  production_hours_sum: (id) => 6 + (id % 5),
  tons_sum: (id) => 700 + (id % 400),
  goal_tons_sum: () => 900,
  goal_production_hours_sum: () => 8,
  goal_production_hours_avg: () => 8,
};

export function measure(): Promise<Figure[]> {
  return withBrowser(
    async (bench) => {
      const report = {
        type: 'job-production-plan-summaries',
        address: '/browse/branches/1/monitor/plans/job-history',
        groupBy: ['plan', 'date', 'job_name', 'job_number', 'planner', 'customer', 'broker'],
        headers: Object.keys(COLUMNS),
        // Headers and cells both come from COLUMNS in the same key order, which keeps each value
        // under its own header. A new column needs only an entry there.
        rowOf: (id: number) => Object.values(COLUMNS).map((cellOf) => cellOf(id)),
      };
      const [fifty = 0, many = 0] = await timesFromSummary(bench, report, [50, 2000]);

      return [
        {
          name: 'From the response to the job history of 2,000 plans, against 50',
          value: many / fifty,
          budget: 2,
          unit: 'times',
        },
      ];
    },
    { as: 'admin' },
  );
}
