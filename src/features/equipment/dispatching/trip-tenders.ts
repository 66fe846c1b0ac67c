import { refusal } from '@core/errors/server-error';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { failuresOf, sleep } from '@core/tasks/waits';
import { QueryAll } from '@data/loading/query-all';
import { saveValues } from '@data/persistence/save-values';
import { trySave } from '@data/persistence/try-save';
import { Store } from '@data/store/store';
import { CreateLineup } from '@features/plans/lineups/create-lineup';
import { handOver, reopenCheckIn } from '@features/shifts/assigning/hand-over';
import { inZone, startOfMinute } from '@lib/dates/instant';
import { sortBy } from '@lib/lists/sort-by';
import { compact, type Maybe } from '@lib/values/presence';
import { FlashMessages } from '@platform/flash/flash-messages';
import { isEndedTenderStatus } from '@records/tenders/tender-statuses';
import { MovementSettings } from './movement-settings';
import { dispatchAndApprove, type Plan, type Trip } from './trip-plan';

type PlannedShift = RecordOf<'job-schedule-shift'>;
type TenderShift = RecordOf<'tender-job-schedule-shift'>;

export interface Assignment {
  truckerId: Maybe<string>;
  driverId?: Maybe<string>;
  trailerId?: Maybe<string>;
  /** If true, the driver and the trailer are only proposed, and the driver is not told yet. */
  isDraft?: boolean;
}

const TENDERING_PAUSE_MS = 1000;
const EXTRA_PAUSE_PER_TRY_MS = 5000;
const MOST_TRIES = 5;

const OFFER = 'tender-job-schedule-shifts';
const OFFER_INCLUDES = [
  OFFER,
  ...[
    'accepted-broker-tender-job-schedule-shift',
    'tender',
    'tender.seller',
    'tender.tender-status-changes',
    'seller-operations-contact',
    'seller-operations-contact-draft',
    'trucker-shift-set',
    'status-changed-by',
    'accepted-trucker',
    'trailer',
    'trailer-draft',
    'time-cards',
    'time-card-pre-approval',
  ].map((part) => `${OFFER}.${part}`),
];
const ASSIGNMENT_INCLUDES = [
  'seller-operations-contact',
  'trailer',
  'accepted-trucker',
  'seller-operations-contact-draft',
  'trailer-draft',
  'job-schedule-shift',
  'job-schedule-shift.job',
  'job-schedule-shift.job.job-production-plan',
  `job-schedule-shift.job.job-production-plan.${OFFER}`,
];

/**
 * Dispatches the trip, and assigns its trucker, driver and trailer. After a refusal, the next try goes on from there. Asks first if a
 * driver is under way with the trip already.
 */
export function* dispatchAndAssignDriver(trip: Trip, assignment: Assignment): Flow {
  const { shift } = trip;
  const next = {
    sellerOperationsContactId: assignment.isDraft ? undefined : (assignment.driverId ?? undefined),
  };
  // A trip has one shift, so the shift is not split.
  if (shift && (yield* handOver(trip, shift, next, { canSplit: false })) === 'kept') return;

  const shownDriverId = driverIdOf(shift);
  const isFirstTry = !trip.jobProductionPlanId;
  const plan = yield* dispatchAndApprove(trip);

  const truckerIds = compact(plan.jobScheduleShifts.map((shift) => shift.lineupJobScheduleShift?.truckerId));
  if (isFirstTry && truckerIds.some((id) => id !== assignment.truckerId))
    throw refusal('The trip was given to another trucker meanwhile, and stays so.');

  const lineupId =
    (yield* fetchLineupCandidate(trip)) ??
    plan.lineupJobProductionPlans[0]?.lineupId ??
    (yield* createLineup(trip, plan));
  if (!lineupId) return;

  yield* dispatchAndAcceptTender(trip, plan, { lineupId, truckerId: assignment.truckerId });
  if (!assignment.truckerId) {
    trip.use(FlashMessages).success('Queued for dispatch');
    return;
  }

  yield* sleep(TENDERING_PAUSE_MS);
  for (const planned of plan.jobScheduleShifts) {
    const shift = yield* reloadJobScheduleShift(planned, trip);
    if (!shift) continue;

    const driverId = driverIdOf(shift);
    if (driverId && ![shownDriverId, assignment.driverId].includes(driverId))
      throw refusal('The trip was given to another driver meanwhile, and stays so.');
    yield* assignShift(shift, assignment);
  }
}

/** Returns the lineup during whose hours the trip starts. If there are several, it returns none, because any could be meant. */
function* fetchLineupCandidate(trip: Trip): Flow<string | undefined> {
  const { brokerId, broker, effectiveTripDate } = trip;
  const zone = broker?.defaultTimeZoneId;
  if (!effectiveTripDate || !zone) return undefined;

  const queryAll = trip.use(QueryAll);
  const customers = yield* queryAll.perform('customer', {
    filter: { broker: brokerId, is_only_for_equipment_movement: true },
  });
  const customer = customers.find(({ isOnlyForEquipmentMovement }) => isOnlyForEquipmentMovement);
  if (!customer) return undefined;

  const startAt = inZone(startOfMinute(effectiveTripDate), zone).toISO();
  const lineups = yield* queryAll.perform('lineup', {
    filter: { customer: customer.id, 'start-at-min-max': startAt, 'start-at-max-min': startAt },
  });

  return lineups.length === 1 ? lineups[0]?.id : undefined;
}

/** Creates a lineup with the trip's plan. If the server refuses, this tells the user and returns null. */
function createLineup(trip: Trip, plan: Plan) {
  return trip.use(CreateLineup).createLineupTask.perform(plan.id, plan.customerId, 'Equipment Movement');
}

function* dispatchAndAcceptTender(
  trip: Trip,
  plan: Plan,
  { lineupId, truckerId }: { lineupId: string; truckerId: Maybe<string> },
): Flow {
  const store = trip.use(Store);
  const trailerClassification =
    plan.jobProductionPlanTrailerClassifications[0]?.trailerClassification ?? null;

  if (trip.use(MovementSettings).isOn('alwaysCreateFlexibleShifts')) {
    const stops = sortBy(trip.stops, 'sequenceIndex');
    const window = {
      startAtMin: stops[0]?.stopRequirements[0]?.requirement?.originAtMin,
      startAtMax: stops.at(-1)?.stopRequirements[0]?.requirement?.destinationAtMax,
      isFlexible: true,
    };
    for (const shift of plan.jobScheduleShifts) yield* saveValues(shift, window);
  }

  if (plan.lineupJobProductionPlans.length === 0)
    yield* saveValues(store.create('lineup-job-production-plan'), { lineupId, jobProductionPlanId: plan.id });

  const values = { truckerId, lineupId, trailerClassification, isReadyToDispatch: true };
  const [failure] = yield* failuresOf(
    plan.jobScheduleShifts.map((shift) =>
      saveValues(
        shift.lineupJobScheduleShift ??
          store.create('lineup-job-schedule-shift', { jobScheduleShiftId: shift.id }),
        values,
      ),
    ),
  );
  if (failure) throw failure;
}

/** Waits until the server has tendered the shift, which takes a while, and returns the tendered shift. */
function* reloadJobScheduleShift({ id, app }: PlannedShift, trip: Trip): Flow<TenderShift | undefined> {
  for (let tries = 1; tries <= MOST_TRIES; tries++) {
    const [planned] = yield* app
      .use(Store)
      .query('job-schedule-shift', { filter: { id }, include: OFFER_INCLUDES });
    const shift = planned?.tenderJobScheduleShifts.find(
      ({ tenderType, cancelledAt, tender }) =>
        tenderType === 'BrokerTender' && !cancelledAt && !isEndedTenderStatus(tender?.status),
    );
    if (shift) return shift;

    yield* sleep(EXTRA_PAUSE_PER_TRY_MS * tries);
  }

  app.use(FlashMessages).warning(`Could not reload job schedule shift ${id}`, {
    label: `${trip.computedTitle}: no order has reached the trucker yet. Look at the trip again in some minutes.`,
    sticky: true,
  });
  return undefined;
}

function driverIdOf(shift: Maybe<TenderShift>): Maybe<string> {
  return shift?.sellerOperationsContactId ?? shift?.sellerOperationsContactDraftId;
}

function* assignShift(shift: TenderShift, { driverId, trailerId = null, isDraft }: Assignment): Flow {
  const drafted = { sellerOperationsContactDraftId: driverId, trailerDraftId: trailerId };
  // Clears an earlier proposal. Otherwise, "Confirm Draft" would give the trip back to that driver.
  const noDraft = { sellerOperationsContactDraftId: null, trailerDraftId: null };
  const values = isDraft ? drafted : { sellerOperationsContactId: driverId, trailerId, ...noDraft };

  const { sellerOperationsContactId: formerId } = shift;
  const isSaved = yield* trySave(shift, driverId ? values : {}, {
    include: ASSIGNMENT_INCLUDES,
    successMessage: driverId ? `Assigned driver ${trailerId ? ' and trailer' : ''}` : undefined,
  });
  if (isSaved) yield* reopenCheckIn(shift, shift, formerId);
}
