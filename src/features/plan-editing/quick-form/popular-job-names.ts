import type { Flow } from '@core/tasks/run';
import type { QueryAll } from '@data/loading/query-all';
import { groupToMap } from '@lib/lists/group-by';
import { sortBy } from '@lib/lists/sort-by';
import type { Maybe } from '@lib/values/presence';

export interface JobNameCount {
  name: string;
  count: number;
}

/** Counts the job names. The most frequent one comes first. Equally frequent names keep the order of the plans. */
export function popularJobNames(plans: readonly { jobName: Maybe<string> }[]): JobNameCount[] {
  const names = plans.flatMap(({ jobName }) => (jobName?.trim() ? jobName : []));
  const counts = [...groupToMap(names, (name) => name)].map(([name, { length }]) => ({
    name,
    count: length,
  }));

  return sortBy(counts, ({ count }) => -count);
}

/** The names of a customer's latest plans with this job number. */
export function* loadJobNames(queryAll: QueryAll, customer: string, jobNumber: string): Flow<JobNameCount[]> {
  const plans = yield* queryAll.perform('job-production-plan-lite', {
    filter: { jobNumber, customer },
    fields: { 'job-production-plans': 'job-name' },
    sort: '-start-on',
    page: { limit: 15 },
    loadSinglePage: true,
  });

  return popularJobNames(plans);
}
