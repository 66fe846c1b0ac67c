import type { Owner } from '@core/services/owner';
import type { Flow } from '@core/tasks/run';
import { QueryAll } from '@data/loading/query-all';
import { loadClashesAfterMove, loadCrewPlans } from '@features/plans/crew-clashes/clashes-after-move';
import { describeLosses } from '@features/plans/status/describe-losses';
import { warningOfEarlyCompletion } from '@features/plans/summary/early-completion';
import { isBefore } from '@lib/dates/compare-dates';
import { compact, type Maybe } from '@lib/values/presence';
import { Clock } from '@platform/clock/clock';
import { describeDeliveries } from '@records/plans/delivered-quantity';
import { CALLED_OFF_STATUSES } from '@records/plans/status/plan-statuses';
import { NEW_STATUSES, type NewStatus } from '@records/plans/status/plan-transitions';
import { acceptanceNote } from '@records/shifts/acceptance-note';
import { releaseNote } from '@records/shifts/release-note';
import type { ChangeSet } from './change-kinds';
import { followChangeSet } from './follow-change-set';

/**
 * Finds what the server allows, but the user should know first: work that is lost, people who are booked twice, and truckers who
 * would send their trucks to the old plant.
 */
export function* warningsOfChangeSet(owner: Pick<Owner, 'use'>, changeSet: ChangeSet): Flow<string[]> {
  const newStatus = NEW_STATUSES.find((status) => status === changeSet.changeNewStatus);
  const endsPlans = newStatus === 'complete' || CALLED_OFF_STATUSES.has(newStatus);
  const { changeNewDaysOffset, changeOldMaterialSiteId } = changeSet;
  if (!endsPlans && !changeNewDaysOffset && !changeOldMaterialSiteId) return [];

  yield* followChangeSet(changeSet);
  // If the server refuses one of the plans, none can be changed. So the user need not wait for these checks.
  if (!changeSet.isEveryResultValid) return [];

  return [
    ...(newStatus && endsPlans ? yield* warningsOfEnd(owner, changeSet, newStatus) : []),
    ...(changeNewDaysOffset ? yield* warningsOfMove(owner, changeSet) : []),
    ...(changeOldMaterialSiteId ? yield* warningsOfNewSite(owner, changeSet) : []),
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

function* warningsOfNewSite(
  owner: Pick<Owner, 'use'>,
  { results, changeOldMaterialSiteId }: ChangeSet,
): Flow<string[]> {
  const ids = results.map((result) => String(result.job_production_plan_id));
  const include = [
    'start-site',
    'job-schedule-shifts.start-site',
    'job-schedule-shifts.accepted-trucker',
    'job-schedule-shifts.material-purchase-order-releases',
  ];
  const plans = yield* owner.use(QueryAll).byIds('job-production-plan', ids, { include });

  const startsAtOldSite = (each: { startSiteId: Maybe<string>; startSiteModelName: Maybe<string> }) =>
    each.startSiteModelName === 'material-site' && each.startSiteId === changeOldMaterialSiteId;
  const now = owner.use(Clock).now();
  const shifts = plans
    .flatMap(({ jobScheduleShifts }) => jobScheduleShifts)
    .filter((shift) => startsAtOldSite(shift) && !shift.cancelledAt && !isBefore(shift.endAt, now));
  const note = acceptanceNote(shifts);

  return compact([
    note && `${note} Tell them where their trucks will start.`,
    releaseNote(shifts),
    plans.some(startsAtOldSite) && 'Driving minutes and picked routes stay those of the old site.',
  ]);
}
