import { ServerError } from '@core/errors/server-error';
import type { Owner } from '@core/services/owner';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { orIfFailed } from '@data/loading/or-if-refused';
import { QueryAll } from '@data/loading/query-all';
import { saveAction } from '@data/persistence/save-action';
import type { Query } from '@data/server/query';
import { Store } from '@data/store/store';
import { isBefore } from '@lib/dates/compare-dates';
import { formatEquipmentLabel } from '@lib/labels/equipment-labels';
import { formatDayOfJob } from '@lib/labels/job-labels';
import { capitalize } from '@lib/text/casing';
import { countOf } from '@lib/text/pluralize';
import { Clock } from '@platform/clock/clock';
import { FlashMessages } from '@platform/flash/flash-messages';
import { freeReleases } from '@records/shifts/free-releases';
import { CALLED_OFF_STATUSES } from './plan-statuses';
import { type NewStatus, PLAN_TRANSITIONS } from './plan-transitions';

type Plan = RecordOf<'job-production-plan'>;

export interface StatusChange {
  newStatus: NewStatus;
  comment?: string | null;
  jobProductionPlanCancellationReasonType?: RecordOf<'job-production-plan-cancellation-reason-type'> | null;
  /** If true, an approval skips the check of the mix designs, and an abandonment sends no notifications. */
  isWaived?: boolean;
  /** The meta keys that the screen needs when the plan reloads. */
  meta?: Query['meta'];
}

const HISTORY = 'job-production-plan-status-changes,job-production-plan-status-changes.changed-by';

const LOWBOY = [
  'equipment',
  'stop-requirements.stop.stop-completion',
  'stop-requirements.stop.trip.job-production-plan',
];

const REVIVALS: readonly NewStatus[] = ['uncancel', 'unabandoned', 'unscrapped'];

export function* changeStatus(plan: Plan, change: StatusChange): Flow {
  const { newStatus, comment, isWaived = false, meta } = change;
  const { jobProductionPlanCancellationReasonType: reason } = change;
  const isAbandoned = newStatus === 'abandoned';
  const reload = () => plan.reload({ include: HISTORY, meta });

  if (isAbandoned && !(yield* canStillAbandon(plan))) {
    plan.use(FlashMessages).warning(`${capitalize(plan.status)} plan cannot be abandoned`);
    return;
  }

  const action = plan.use(Store).create(PLAN_TRANSITIONS[newStatus].action, {
    jobProductionPlanId: plan.id,
    comment,
    suppressStatusChangeNotifications: isAbandoned && isWaived,
  });
  if (reason && 'jobProductionPlanCancellationReasonType' in action)
    action.jobProductionPlanCancellationReasonType = reason;
  if ('skipValidateRequiredMixDesigns' in action) action.skipValidateRequiredMixDesigns = isWaived;

  yield* saveAction(action, reload);

  if (isAbandoned || newStatus === 'cancelled') {
    const news = isWaived ? '' : ', and cancellation notifications were sent';
    plan.use(FlashMessages).success(`Related tenders and shifts were cancelled (where possible)${news}.`, {
      // Boards and lists hide abandoned plans, so this link is the only way back.
      ...(isAbandoned && {
        label: `Abandoned Plan #${plan.id}`,
        route: 'browse.jump-to',
        query: { toResourceId: plan.id, toResource: 'job-production-plan' },
      }),
    });
  }

  try {
    yield* reload();
    if (CALLED_OFF_STATUSES.has(newStatus) || REVIVALS.includes(newStatus))
      tellOfTrucks(plan, newStatus, yield* plan.reloadRelationship('jobScheduleShifts'));
    if (newStatus === 'approved' || REVIVALS.includes(newStatus)) yield* tellOfTrucksLeftOut(plan, [plan.id]);
    if (CALLED_OFF_STATUSES.has(newStatus)) yield* freeReleases(plan, plan.idsOf('jobScheduleShifts'));
    if (CALLED_OFF_STATUSES.has(newStatus) && plan.isManagingCrewRequirements) yield* tellOfLowboys(plan);
  } catch (failure) {
    if (!(failure instanceof ServerError)) throw failure;

    // The new status is saved, so a failed reload must not fail the whole task. Otherwise the user would try again, and the
    // server would refuse.
    plan
      .use(FlashMessages)
      .warning(
        'The status was changed, but the plan could not be loaded again. This page may be out of date.',
      );
  }
}

/** Asks the server again, because a colleague may have approved the plan since the page loaded it. */
function* canStillAbandon(plan: Plan): Flow<boolean> {
  yield* plan.reload({ meta: { job_production_plan: 'current_user_actions,-default' } });

  // After a lost response, the plan is abandoned already. `saveAction` recognizes this second try.
  return plan.status === 'abandoned' || !!plan.meta.current_user_actions?.abandon?.is_transition_valid;
}

/**
 * Warns that the plan's trucks do not follow its status. After a plan is scrapped, they still come and work. After it is revived,
 * they stay cancelled.
 */
function tellOfTrucks(plan: Plan, newStatus: NewStatus, shifts: Plan['jobScheduleShifts']): void {
  const now = plan.use(Clock).now();
  const standing = shifts.filter(({ cancelledAt }) => !cancelledAt);
  if (newStatus === 'scrapped')
    warnOfShifts(
      plan,
      'Trucks may still come or be at work. Call or cancel them:',
      standing.filter(({ startAt, endAt }) => isBefore(now, endAt ?? startAt)),
    );
  if (REVIVALS.includes(newStatus) && standing.length === 0)
    warnOfShifts(plan, 'The trucks are still cancelled. Add new shifts for:', shifts);
}

/**
 * Call when plans take place after all. If a lineup was dispatched while its plan was called off, on hold or not approved, the
 * dispatcher has left out the plan's trucks. Otherwise, nobody would think of them again.
 */
export function* tellOfTrucksLeftOut(owner: Pick<Owner, 'use'>, planIds: readonly string[]): Flow {
  const include = 'job-schedule-shifts.lineup-job-schedule-shift.lineup.lineup-dispatches';
  const plans = yield* orIfFailed(owner.use(QueryAll).byIds('job-production-plan', planIds, { include }), []);
  const now = owner.use(Clock).now();

  for (const plan of plans)
    warnOfShifts(
      plan,
      'Trucks are not ready to dispatch. Tick "Ready" on their lineup:',
      plan.jobScheduleShifts.filter(({ cancelledAt, startAt, lineupJobScheduleShift: linedUp }) => {
        const isLeftOut = !!linedUp?.truckerId && !linedUp.isReadyToDispatch;
        return isLeftOut && !cancelledAt && isBefore(now, startAt) && linedUp.lineup?.lineupDispatches.length;
      }),
    );
}

function warnOfShifts(plan: Plan, heading: string, { length }: Plan['jobScheduleShifts']): void {
  if (length > 0)
    plan.use(FlashMessages).warnOfEach(heading, `${formatDayOfJob(plan)}: ${countOf(length, 'shift')}`);
}

/** Names the plan's machines for which a lowboy was dispatched. The server does not cancel it, so it would come for nothing. */
function* tellOfLowboys(plan: Plan): Flow {
  const include = LOWBOY.map((part) => `inbound-movement-requirement.${part}`);
  const needs = yield* orIfFailed(plan.reloadRelationship('equipmentRequirements', { include }), []);

  for (const { inboundMovementRequirement: move } of needs)
    if (move?.isAhead && move.orderedLowboy)
      plan
        .use(FlashMessages)
        .warnOfEach(
          'A lowboy is still ordered. Call its driver, and change the trip:',
          `${formatDayOfJob(plan)}: ${formatEquipmentLabel(move.equipment)}`,
        );
}
