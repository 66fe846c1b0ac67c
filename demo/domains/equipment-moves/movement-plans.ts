import type { Row } from '@demo/database/row';
import type { Context } from '@demo/engine/context';
import { invalid } from '@demo/engine/refusal';
import { resource } from '@demo/engine/resource';
import { timeOf } from '@lib/dates/time-of-day';
import { fulfill, takeReadyShifts } from '../lineups/fulfillment';
import { settlePlan } from '../plans/plans';
import { movesOf } from './add-trip';

const DISPATCH_MS = 1500;
const MS_PER_HOUR = 3_600_000;

/** Adds the plan and the lowboy shift under which a trip is hauled. The branch keeps a customer for such plans. */
export function addMovementPlan(trip: Row): Row {
  const { db } = trip;
  const [customer] = db.where('customers', {
    broker: trip.one('broker'),
    'is-only-for-equipment-movement': true,
  });
  if (!customer) throw invalid('The branch has no customer for equipment movement.');

  const moves = movesOf(trip);
  const startAt = moves.map((move) => move.text('origin-at-min')).toSorted()[0] || db.calendar.now;
  const endAt =
    moves
      .map((move) => move.text('destination-at-max'))
      .toSorted()
      .at(-1) || startAt;
  const [trailerClass] = db.where('trailer-classifications', { abbreviation: 'lowboy' });

  const plan = db.add('job-production-plans', {
    customer,
    'job-site': db.where('job-sites', { customer })[0],
    'job-name': `Move ${moves.map((move) => move.one('equipment')?.text('nickname')).join(', ') || 'equipment'}`,
    'job-number': trip.get('job-number'),
    'start-on': db.calendar.dayOf(startAt),
    'start-time': timeOf(startAt, db.calendar.zone),
    'goal-hours': Math.max(1, (Date.parse(endAt) - Date.parse(startAt)) / MS_PER_HOUR),
    'is-only-for-equipment-movement': true,
    'are-shifts-expecting-time-cards': true,
    'equipment-movement-trip': trip,
  });
  settlePlan(plan);

  db.add('job-production-plan-trailer-classifications', {
    'job-production-plan': plan,
    'trailer-classification': trailerClass,
  });
  db.add('job-production-plan-service-type-unit-of-measures', {
    'job-production-plan': plan,
    'service-type-unit-of-measure': db.where('service-type-unit-of-measures', {
      name: 'Transportation Hour',
    })[0],
  });
  db.add('job-schedule-shifts', {
    job: plan.one('zombie-job'),
    'start-at': startAt,
    'end-at': endAt,
    'start-site': plan.one('start-site'),
    'trailer-classification': trailerClass,
    'is-managed': true,
  });
  allocateCost(trip);

  return plan;
}

/** Until a user splits it, the cost is shared evenly among the customers served. */
function allocateCost(trip: Row): void {
  const customers = [...new Set(movesOf(trip).flatMap((move) => move.many('customer')))];
  const share = String(Math.floor(1_000_000 / customers.length) / 1_000_000);

  trip.db.add('equipment-movement-trip-customer-cost-allocations', {
    trip,
    'is-explicit': false,
    allocation: { details: customers.map(({ id }) => ({ customer_id: id, percentage: share })) },
  });
}

export const tripPlans = resource('equipment-movement-trip-job-production-plans', {
  required: ['equipment-movement-trip'],
  onCreate(link) {
    for (const trip of link.many('equipment-movement-trip'))
      link.set({ 'job-production-plan': trip.one('job-production-plan') ?? addMovementPlan(trip) });
  },
});

/** Tenders a ready shift to its trucker, who accepts. */
export function tenderNow(linedUp: Row): void {
  const dispatch =
    linedUp.one('lineup-dispatch-shift.lineup-dispatch') ??
    linedUp.db.add('lineup-dispatches', {
      lineup: linedUp.one('lineup'),
      'auto-offer-customer-tenders': true,
      'auto-offer-trucker-tenders': true,
      'auto-accept-trucker-tenders': true,
    });

  takeReadyShifts(dispatch);
  fulfill(dispatch);
}

/** Dispatches a shift that moves equipment, because no user dispatches such lineups. */
function dispatchSoon(linedUp: Row, { later }: Context): void {
  const isForMovement = linedUp
    .one('job-schedule-shift.job-production-plan')
    ?.flag('is-only-for-equipment-movement');
  if (!isForMovement || !linedUp.flag('is-ready-to-dispatch') || !linedUp.one('trucker')) return;

  later(DISPATCH_MS, () => tenderNow(linedUp));
}

export const movementShifts = resource('lineup-job-schedule-shifts', {
  onCreate: dispatchSoon,
  onUpdate(linedUp, context, previous) {
    const working = linedUp.one('job-schedule-shift.accepted-broker-tender-job-schedule-shift');
    const isForMovement = working
      ?.one('job-schedule-shift.job-production-plan')
      ?.flag('is-only-for-equipment-movement');

    // If the trucker was changed, the accepted shift moves to the new trucker.
    if ('trucker' in previous && isForMovement)
      working?.one('tender')?.set({ seller: linedUp.one('trucker') });
    else dispatchSoon(linedUp, context);
  },
});
