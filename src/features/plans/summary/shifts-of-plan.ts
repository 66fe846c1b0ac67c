import type { App } from '@core/services/app';
import type { RecordOf } from '@core/store/record-types';
import type { Run } from '@core/tasks/run';
import { spawn } from '@core/tasks/spawn';
import { QueryAll } from '@data/loading/query-all';
import type { Query } from '@data/server/query';
import { Store } from '@data/store/store';
import { sortBy } from '@lib/lists/sort-by';

type PlannedShift = 'job-schedule-shift' | 'job-production-plan.show.read-only-shifts.job-schedule-shift';

/** Loads a plan's shifts, earliest first, by the plan's jobs. */
export function loadShiftsOfPlan<Type extends PlannedShift>(
  app: App,
  type: Type,
  planId: string,
  query?: Query,
): Run<RecordOf<Type>[]> {
  return spawn(app, function* () {
    const plan = yield* this.use(Store).find('job-production-plan', planId);
    const jobIds = (yield* plan.load('jobs')).map(({ id }) => id);

    const shifts = yield* this.use(QueryAll).perform(type, {
      include: 'job',
      ...query,
      ids: { job: jobIds },
      only: ({ jobId }) => jobIds.includes(jobId ?? ''),
    });
    return sortBy(shifts, 'startAt');
  });
}
