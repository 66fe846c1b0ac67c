import type { Owner } from '@core/services/owner';
import type { Flow } from '@core/tasks/run';
import { QueryAll } from '@data/loading/query-all';
import { loadClashesAfterMove, loadCrewPlans } from '@features/plans/crew-clashes/clashes-after-move';
import { describeLosses } from '@features/plans/status/describe-losses';
import { warningOfEarlyCompletion } from '@features/plans/summary/early-completion';
import { compact } from '@lib/values/presence';
import { describeDeliveries } from '@records/plans/delivered-quantity';
import { CALLED_OFF_STATUSES } from '@records/plans/status/plan-statuses';
import { NEW_STATUSES, type NewStatus } from '@records/plans/status/plan-transitions';
import type { ChangeSet } from './change-kinds';
import { followChangeSet } from './follow-change-set';

/** Finds what the server allows, but the user should know first: work that is lost, and people who are booked twice. */
export function* warningsOfChangeSet(owner: Pick<Owner, 'use'>, changeSet: ChangeSet): Flow<string[]> {
  const newStatus = NEW_STATUSES.find((status) => status === changeSet.changeNewStatus);
  const endsPlans = newStatus === 'complete' || CALLED_OFF_STATUSES.has(newStatus);
  if (!endsPlans && !changeSet.changeNewDaysOffset) return [];

  yield* followChangeSet(changeSet);
  // If the server refuses one of the plans, none can be changed. So the user need not wait for these checks.
  if (!changeSet.isEveryResultValid) return [];

  return [
    ...(newStatus && endsPlans ? yield* warningsOfEnd(owner, changeSet, newStatus) : []),
    ...(changeSet.changeNewDaysOffset ? yield* warningsOfMove(owner, changeSet) : []),
  ];
}

function* warningsOfEnd(
  owner: Pick<Owner, 'use'>,
  { results }: ChangeSet,
  newStatus: NewStatus,
): Flow<string[]> {
  const ids = results.map((result) => String(result.job_production_plan_id));
  const plans = yield* owner.use(QueryAll).byIds('crew-assignment-only.job-production-plan', ids);
  // The change set also lists plans that have this status already.
  const changing = plans.filter(({ status }) => status !== newStatus);

  return compact([
    newStatus === 'complete'
      ? warningOfEarlyCompletion(owner, changing)
      : yield* describeLosses(owner, changing, newStatus),
  ]);
}

function* warningsOfMove(owner: Pick<Owner, 'use'>, changeSet: ChangeSet): Flow<string[]> {
  const plans = yield* loadCrewPlans(owner, changeSet);

  return [...describeDeliveries(plans), ...(yield* loadClashesAfterMove(owner, changeSet, plans))];
}
