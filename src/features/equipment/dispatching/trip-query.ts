import type { Owner } from '@core/services/owner';
import type { Flow } from '@core/tasks/run';
import { QueryAll } from '@data/loading/query-all';
import { isListed } from '@data/loading/record-list';
import { rereadOthers } from '@data/loading/reread-others';
import { Store } from '@data/store/store';
import { type Day, endOfDay, startOfDay } from '@lib/dates/day';
import { compact } from '@lib/values/presence';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import type { Trip } from './trip-plan';

const SHIFT = 'job-production-plan.tender-job-schedule-shifts';
const MOVE = 'stops.stop-requirements.requirement';

const INCLUDES = [
  'broker',
  'customer-cost-allocation',
  'job-production-plan',
  'job-production-plan.job-schedule-shifts',
  'job-production-plan.job-schedule-shifts.lineup-job-schedule-shift',
  SHIFT,
  `${SHIFT}.seller-operations-contact`,
  `${SHIFT}.seller-operations-contact-draft`,
  `${SHIFT}.accepted-trucker`,
  `${SHIFT}.tender`,
  `${SHIFT}.tender.seller`,
  `${SHIFT}.tractor`,
  `${SHIFT}.trailer`,
  `${SHIFT}.trailer-draft`,
  'job-production-plan.customer',
  'stops.stop-completion',
  'stops.trip',
  'stops.location',
  'stops.stop-requirements',
  'stops.stop-requirements.stop',
  MOVE,
  `${MOVE}.stop-requirements`,
  `${MOVE}.broker`,
  `${MOVE}.origin`,
  `${MOVE}.destination`,
  `${MOVE}.equipment`,
  `${MOVE}.equipment.equipment-classification`,
];

/**
 * Includes for a dispatch and for the form of a trip: who pays, the projects of the plans that get the machines, and the job numbers
 * for the trip's title.
 */
export const DISPATCH_INCLUDES = [
  ...INCLUDES,
  `${MOVE}.customer-explicit`,
  ...['inbound', 'outbound'].flatMap((way) => [
    `${MOVE}.${way}-requirement.job-production-plan`,
    `${MOVE}.${way}-requirement.job-production-plan.project`,
    `${MOVE}.${way}-requirement.resource`,
  ]),
];

const WAY_BACK = `${MOVE}.inbound-requirement.outbound-movement-requirement`;

/** Includes for the form of a reverse trip: also the moves that already wait to take the machines back. */
export const REVERSE_INCLUDES = [
  ...DISPATCH_INCLUDES,
  ...['equipment', 'origin', 'destination', 'customer-explicit', 'stop-requirements'].map(
    (part) => `${WAY_BACK}.${part}`,
  ),
];

export interface TripDays {
  brokerId: string;
  startOn: Day;
  /** If missing, only `startOn` counts. */
  endOn?: Day;
}

/** Loads the trips whose machines leave on these days. */
export function* loadTrips(
  owner: Pick<Owner, 'use'>,
  days: TripDays,
  include: readonly string[] = INCLUDES,
): Flow<Trip[]> {
  const { brokerId, startOn, endOn = startOn } = days;
  const { branchTimeZoneId: zone } = owner.use(NavHierarchy);
  const queryTrips = (filter: Readonly<Record<string, string>>) =>
    owner.use(QueryAll).perform('equipment-movement-trip', {
      filter,
      include,
      meta: include === INCLUDES ? undefined : { 'equipment-movement-trip': 'valid_for_dispatch' },
    });

  const returned = yield* queryTrips({
    broker: brokerId,
    'max-origin-at-min-min': startOfDay(startOn, zone).toISOString(),
    'max-origin-at-min-max': endOfDay(endOn, zone).toISOString(),
  });
  yield* rereadOthers({ shown: tripsOn(owner, days), returned }, (ids) => queryTrips({ id: ids.join(',') }));

  return returned;
}

/** Loads the trips that are not `known`, but have a driver on these days. Their machines were put off after the dispatch. */
export function* loadTripsLeftBehind(
  owner: Pick<Owner, 'use'>,
  { brokerId, startOn, endOn = startOn }: TripDays,
  known: readonly Trip[],
): Flow {
  const queryAll = owner.use(QueryAll);
  const customers = yield* queryAll.perform('customer', {
    filter: { broker: brokerId, is_only_for_equipment_movement: true },
  });
  if (customers.length === 0) return;

  const plans = yield* queryAll.perform('job-production-plan', {
    filter: { customer: customers.map(({ id }) => id).join(','), start_on_min: startOn, start_on_max: endOn },
    include: 'equipment-movement-trip',
  });
  const knownIds = new Set(known.map(({ id }) => id));
  const others = compact(plans.map((plan) => plan.equipmentMovementTripId)).filter((id) => !knownIds.has(id));
  yield* queryAll.byIds('equipment-movement-trip', others, {
    include: DISPATCH_INCLUDES,
    meta: { 'equipment-movement-trip': 'valid_for_dispatch' },
  });
}

/** Returns the trips of these days from the store, so a new trip shows at once and a deleted one disappears. */
export function tripsOn(owner: Pick<Owner, 'use'>, { brokerId, startOn, endOn = startOn }: TripDays): Trip[] {
  return owner
    .use(Store)
    .peekAll('equipment-movement-trip')
    .filter((trip) => {
      const day = trip.effectiveTripStartOn;

      return isListed(trip) && trip.brokerId === brokerId && !!day && day >= startOn && day <= endOn;
    });
}
