import { noResponse } from '@core/errors/server-error';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { QueryAll } from '@data/loading/query-all';
import { pollUntil } from '@data/polling/poll-until';
import { OF_ANY_STATUS } from '@records/plans/status/plan-statuses';
import type { ChangeSet } from './change-kinds';

export type ResultPlan = RecordOf<'job-production-plan'> | RecordOf<'job-production-plan-lite'>;

/** Gives up after half an hour. Otherwise, the lowboys and check-ins of later change sets would wait for one that never finishes. */
const FOLLOW = { every: 1000, mostPasses: 1800 };

/** Waits until the server has processed a change set, and returns its plans by id. */
export function* followChangeSet(changeSet: ChangeSet): Flow<Map<string, ResultPlan>> {
  if (!changeSet.processedAt) yield* changeSet.reload();
  yield* pollUntil(changeSet, changeSet, { ...FOLLOW, until: ({ processedAt }) => !!processedAt });
  if (!changeSet.processedAt) throw noResponse('The server has not finished with these plans.');

  // Changed plans are loaded as full records, because other screens show them. A dry run needs only their names.
  const type = changeSet.shouldPersist ? 'job-production-plan' : 'job-production-plan-lite';
  const ids = changeSet.results.map((result) => String(result.job_production_plan_id));
  // The change set may have abandoned plans.
  const query = { filter: OF_ANY_STATUS };
  const plans: readonly ResultPlan[] = yield* changeSet.use(QueryAll).byIds(type, ids, query);

  return new Map(plans.map((plan) => [plan.id, plan]));
}
