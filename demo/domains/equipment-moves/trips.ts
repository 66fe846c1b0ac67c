import type { Row } from '@demo/database/row';
import { type Filter, resource } from '@demo/engine/resource';
import { placeInSequence, renumber } from '@demo/engine/sequence';
import { movesOf, stopsOf } from './add-trip';

const DEPARTURE = 'origin-at-min';

/** Filters by the time when a trip leaves at the latest: the last of its moves' earliest pickups. */
const lastDeparture =
  (test: (departure: number, asked: number) => boolean): Filter =>
  (trip, { text }) =>
    movesOf(trip).length > 0 &&
    test(Math.max(...movesOf(trip).map((move) => Date.parse(move.text(DEPARTURE)))), Date.parse(text));

function isReadyForDispatch(trip: Row): boolean {
  const stops = trip.many('stops');

  return (
    stops.length > 0 &&
    stops.every((stop) => stop.one('location')) &&
    movesOf(trip).every((move) => move.many('stop-requirements').length === 2)
  );
}

export const trips = resource('equipment-movement-trips', {
  required: ['broker'],
  dependents: ['stops', 'customer-cost-allocation'],
  filters: {
    'max-origin-at-min-min': lastDeparture((departure, asked) => departure >= asked),
    'max-origin-at-min-max': lastDeparture((departure, asked) => departure <= asked),
  },
  meta: { valid_for_dispatch: isReadyForDispatch },
});

const dayOf = (plan: Row, text: string) => (text.includes('T') ? plan.db.calendar.dayOf(text) : text);

export const plansWithEquipment = resource('job-production-plans', {
  computed: {
    'equipment-movement-trip-customer-cost-allocation': (plan) =>
      plan.one('equipment-movement-trip.customer-cost-allocation'),
  },
  filters: {
    'has-equipment-requirements': (plan, { isTrue }) =>
      plan.many('equipment-requirements').length > 0 === isTrue,
    'start-on-min': (plan, { text }) => plan.text('start-on') >= dayOf(plan, text),
    'start-on-max': (plan, { text }) =>
      plan.text('start-on') !== '' && plan.text('start-on') <= dayOf(plan, text),
  },
});

export const equipmentNeeds = resource('equipment-requirements', {
  filters: { 'is-only-for-equipment-movement': 'job-production-plan.is-only-for-equipment-movement' },
});

export const costAllocations = resource('equipment-movement-trip-customer-cost-allocations', {
  required: ['trip'],
});

export const stopRequirements = resource('equipment-movement-stop-requirements', {
  required: ['kind', 'stop', 'requirement'],
});

export const stops = resource('equipment-movement-stops', {
  required: ['trip'],
  dependents: ['stop-requirements', 'stop-completion'],
  onCreate: place,
  onUpdate(stop, _context, previous) {
    if ('sequence-position' in previous) place(stop);
  },
  onDelete: (stop) => renumber(othersOf(stop)),
});

function place(stop: Row): void {
  placeInSequence(stop, othersOf(stop));
}

const othersOf = (stop: Row) =>
  stop.many('trip').flatMap((trip) => stopsOf(trip).filter((other) => other !== stop));
