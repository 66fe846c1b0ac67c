import type { Flow } from '@core/tasks/run';
import { failuresOf } from '@core/tasks/waits';
import { QueryAll } from '@data/loading/query-all';
import { trySave } from '@data/persistence/try-save';
import { Store } from '@data/store/store';
import { ShiftCanceller } from '@features/shifts/cancelling/shift-canceller';
import { formatJobLabel } from '@lib/labels/job-labels';
import { capitalize } from '@lib/text/casing';
import { joinPresent } from '@lib/text/join';
import { countOf } from '@lib/text/pluralize';
import { compact } from '@lib/values/presence';
import { FlashMessages } from '@platform/flash/flash-messages';
import { driversAtWork, WORK } from '@records/shifts/unpaid-work';
import { fetchCurrentUserActions, type Plan, type Trip } from './trip-plan';

const CANCELLATION_REASON = 'Equipment Failure';
const TOO_LATE = 'A shift of this trip has a time card, so it cannot be cancelled.';
const SERVED_REQUIREMENT = 'stops.stop-requirements.requirement.inbound-requirement';
const AFFECTED_INCLUDES = [
  `${SERVED_REQUIREMENT}.job-production-plan`,
  `${SERVED_REQUIREMENT}.resource`,
  `${SERVED_REQUIREMENT}.time-sheet`,
  { 'job-production-plan': ['job-schedule-shifts', WORK] },
];

/** Loads the plan that hauls the trip, and the requirements that the trip's machines fill on other plans. */
function* findAffected(trip: Trip) {
  // Loads the trip again, because the store may lack a part of it, or a colleague may have reassigned it.
  const { jobProductionPlan: plan, stops } = yield* trip
    .use(Store)
    .find('equipment-movement-trip', trip.id, { reload: true, include: AFFECTED_INCLUDES });
  const moves = new Set(
    compact(stops.flatMap((stop) => stop.stopRequirements.map(({ requirement }) => requirement))),
  );

  return {
    plan,
    shifts: plan?.jobScheduleShifts.filter((shift) => !shift.cancelledAt) ?? [],
    isWorked: plan?.tenderJobScheduleShifts.some((offer) => offer.idsOf('timeCards').length > 0) ?? false,
    // A machine with a time sheet has come all the same, and keeps its hours.
    needs: [...moves].flatMap(({ inboundRequirement: need, equipmentId }) =>
      need && equipmentId && need.resourceId === equipmentId && !need.timeSheet ? [need] : [],
    ),
  };
}

/** Describes what `callOff` would do now. If a time card makes it too late, this tells the user so and returns null. */
export function* describeCallOff(trip: Trip): Flow<string | null> {
  const { plan, needs, shifts, isWorked } = yield* findAffected(trip);
  if (isWorked) {
    trip.use(FlashMessages).warning(TOO_LATE);
    return null;
  }
  if (!plan) return '';

  const effects = [
    ...(shifts.length > 0 ? [`cancels ${countOf(shifts.length, 'shift')}`] : []),
    ...needs.map(
      ({ resource, jobProductionPlan: job }) =>
        `takes ${resource?.nickname ?? 'its machine'} off ${formatJobLabel(job)}`,
    ),
  ];
  const drivers = driversAtWork([plan]);

  return joinPresent([
    effects.length > 0 && `This ${effects.join(', and ')}.`,
    drivers && `No time card can then be entered for ${drivers}, who checked in already.`,
  ]);
}

/**
 * Calls off the work for the trip: takes its machines off the plans that it served, cancels its shifts, and scraps its movement
 * plan. Returns true if the trip itself can then be deleted.
 */
export function* callOff(trip: Trip): Flow<boolean> {
  const { plan, needs, shifts, isWorked } = yield* findAffected(trip);
  if (!plan) return true;
  if (isWorked) {
    trip.use(FlashMessages).warning(TOO_LATE);
    return false;
  }

  const machines = new Map(needs.map((need) => [need, need.resource]));
  for (const need of needs) {
    const isUnassigned = yield* trySave(
      need,
      { resource: null },
      { failureMessage: 'Equipment could not be unassigned.', failureType: 'warning' },
    );
    if (!isUnassigned) return false;
  }

  const flashMessages = trip.use(FlashMessages);
  for (const shift of shifts) {
    if (!(yield* trip.use(ShiftCanceller).cancelJobScheduleShiftTask.perform(shift))) {
      // The lowboy still brings the machines, so the plans that need them get them back.
      yield* trySave(needs, (need) => ({ resource: machines.get(need) }), {
        failureMessage: 'A machine of this trip has lost its place on the plan that needs it.',
        failureType: 'warning',
      });
      flashMessages.warning('Shift could not be cancelled.');
      flashMessages.warning('Trip could not be cancelled.');
      return false;
    }
    flashMessages.success('Shift has been cancelled.');
  }

  yield* cancelPlan(plan);
  return true;
}

/** Scraps the plan. If that is no longer possible, this tells the user so. */
function* cancelPlan(plan: Plan): Flow {
  const flashMessages = plan.use(FlashMessages);
  const actions = yield* fetchCurrentUserActions(plan.use(Store), plan.id);

  if (!actions.isTransitionValid('scrap')) {
    flashMessages.warning(`${capitalize(actions.status)} plan cannot be scrapped`);
    return;
  }

  const reasons = yield* plan.use(QueryAll).perform('job-production-plan-cancellation-reason-type');
  const reason = reasons.find(({ name }) => name === CANCELLATION_REASON);
  const [failure] = yield* failuresOf([
    plan.changeStatusTask.perform({
      newStatus: 'scrapped',
      jobProductionPlanCancellationReasonType: reason,
    }),
  ]);
  if (failure) flashMessages.warning(`Job production plan ${plan.id} could not be scrapped`);
  else flashMessages.success(`Job production plan ${plan.id} has been scrapped`);
}
