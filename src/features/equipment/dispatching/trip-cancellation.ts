import type { Flow } from '@core/tasks/run';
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
import { warningOfUnpaidWork } from '@records/shifts/unpaid-work';
import { fetchCurrentUserActions, type Plan, type Trip } from './trip-plan';

const REASON = 'Equipment Failure';
const WORKED = 'A shift of this trip has a time card, so it cannot be cancelled.';
const SERVED = 'stops.stop-requirements.requirement.inbound-requirement';
const SERVED_INCLUDES = ['job-production-plan', 'resource'].map((part) => `${SERVED}.${part}`);

/** What hauls the trip, and what the plans that it serves still expect of it. */
function* findAffected(trip: Trip) {
  // What the store holds may be incomplete, and may have been reassigned by a colleague.
  const { jobProductionPlan: plan, stops } = yield* trip.use(Store).find('equipment-movement-trip', trip.id, {
    reload: true,
    include: [
      ...SERVED_INCLUDES,
      'job-production-plan.job-schedule-shifts',
      'job-production-plan.tender-job-schedule-shifts.time-cards',
    ],
  });
  const moves = new Set(
    compact(stops.flatMap((stop) => stop.stopRequirements.map(({ requirement }) => requirement))),
  );

  return {
    plan,
    shifts: plan?.jobScheduleShifts.filter((shift) => !shift.cancelledAt) ?? [],
    isWorked: plan?.tenderJobScheduleShifts.some((offer) => offer.idsOf('timeCards').length > 0) ?? false,
    needs: [...moves].flatMap(({ inboundRequirement: need, equipmentId }) =>
      need && equipmentId && need.resourceId === equipmentId ? [need] : [],
    ),
  };
}

/** What `callOff` would do now, in words. Null if it is too late for that, which the user has been told. */
export function* describeCallOff(trip: Trip): Flow<string | null> {
  const { plan, needs, shifts, isWorked } = yield* findAffected(trip);
  if (isWorked) {
    trip.use(FlashMessages).warning(WORKED);
    return null;
  }
  if (!plan) return 'It has not been dispatched, so nothing else changes.';

  const actions = yield* fetchCurrentUserActions(trip.use(Store), plan.id);

  return joinPresent(
    [
      shifts.length > 0 && `${countOf(shifts.length, 'shift')} will be cancelled.`,
      actions.isTransitionValid('scrap')
        ? 'The plan that hauls it will be scrapped.'
        : `The plan that hauls it stays ${actions.status ?? 'as it is'}.`,
      ...needs.map(
        ({ resource, jobProductionPlan: job }) =>
          `${resource?.nickname ?? 'Its machine'} will be taken off ${formatJobLabel(job)}.`,
      ),
      yield* warningOfUnpaidWork(trip, [plan.id], 'job-production-plan'),
    ],
    ' ',
  );
}

/**
 * Calls off all that hauls the trip: the plans that it served lose its machines, the shifts are cancelled and the
 * movement plan is scrapped. Returns whether the trip itself can go now.
 */
export function* callOff(trip: Trip): Flow<boolean> {
  const { plan, needs, shifts, isWorked } = yield* findAffected(trip);
  if (!plan) return true;
  if (isWorked) {
    trip.use(FlashMessages).warning(WORKED);
    return false;
  }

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
      flashMessages.warning('Trip could not be cancelled.');
      return false;
    }
    flashMessages.success('Shift has been cancelled.');
  }

  yield* cancelPlan(plan);
  return true;
}

/** A plan that cannot be scrapped any more is left as it is. */
function* cancelPlan({ id, app }: Plan): Flow {
  const store = app.use(Store);
  const plan = yield* fetchCurrentUserActions(store, id);

  if (!plan.isTransitionValid('scrap')) {
    app.use(FlashMessages).warning(`${capitalize(plan.status)} plan cannot be scrapped`);
    return;
  }

  const reasons = yield* app.use(QueryAll).perform('job-production-plan-cancellation-reason-type');
  yield* trySave(
    store.create('job-production-plan-scrappage', {
      jobProductionPlanId: id,
      jobProductionPlanCancellationReasonType: reasons.find(({ name }) => name === REASON),
      suppressStatusChangeNotifications: false,
    }),
    {},
    {
      successMessage: `Job production plan ${id} has been scrapped`,
      failureMessage: `Job production plan ${id} could not be scrapped`,
      failureType: 'warning',
    },
  );
}
