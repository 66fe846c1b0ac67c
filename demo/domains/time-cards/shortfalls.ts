import type { Row } from '@demo/database/row';
import { invalid } from '@demo/engine/refusal';
import { resource } from '@demo/engine/resource';
import { seed } from '@demo/engine/seed';
import { groupToMap } from '@lib/lists/group-by';
import { uniq } from '@lib/lists/uniq';
import { roundTo } from '@lib/numbers/arithmetic';
import { sumBy } from '@lib/numbers/statistics';
import { appliesTo, termsOf } from '../rates/matching';
import { ratesSeed } from '../rates/rates.seed';
import { isInvoiced } from './is-invoiced';
import { LINES, SIDES, type Side, serviceOf, shiftOn } from './pricing';
const ALLOCATIONS = 'driver-day-shortfall-allocations';
const SHORTFALL_UNITS = { customer: 'Shortfall Customer Amount', broker: 'Shortfall Broker Amount' };

const GUARANTEES = ['minimum', 'equality'];

function minimumFor(shift: Row): Row | undefined {
  return shift
    .many('tender')
    .flatMap(termsOf)
    .flatMap((terms) => shift.db.where('shift-set-time-card-constraints', { constrained: terms }))
    .find(
      (constraint) => GUARANTEES.includes(constraint.text('constraint-type')) && appliesTo(constraint, shift),
    );
}

/** Returns how much the cards of a day lack of the guaranteed amount. */
function missingFrom(minimum: Row | undefined, cards: readonly Row[], side: Side): number {
  const lines = cards.flatMap((card) => card.many(LINES));
  const earned = sumBy(
    lines.filter((line) => serviceOf(line) !== 'Shortfall'),
    (line) => line.number(`amount-${side}`),
  );

  return Math.max(0, roundTo((minimum?.number('constrained-amount') ?? 0) - earned, 2));
}

/** Returns a group for each minimum that applies to some of the day's cards. */
function groupsOf(day: Row, side: Side) {
  const byMinimum = groupToMap(day.many('tender-job-schedule-shifts.time-cards'), (card) => {
    const shift = shiftOn(card, side);

    return shift && minimumFor(shift);
  });

  return [...byMinimum].flatMap(([minimum, cards]) => {
    if (!minimum) return [];

    const amount = missingFrom(minimum, cards, side);
    const allocation = day.db
      .all(ALLOCATIONS)
      .find((each) => sideOf(each) === side && each.many('time-cards').some((card) => cards.includes(card)));
    const areInvoiced = cards.some((card) => isInvoiced(card));

    return {
      is_on_shortfall_tender: true,
      is_tender_amount_constrained: amount > 0,
      is_shortfall_allocatable: !areInvoiced,
      is_shortfall_allocated: Boolean(allocation),
      shortfall_not_allocatable_reasons: areInvoiced ? ['A time card is invoiced already'] : [],
      shortfall_amount: amount,
      shortfall_allocation_id: allocation ? Number(allocation.id) : null,
      constrained_driver_day_tender_job_schedule_shift_ids: cards.map((card) =>
        Number(card.one('tender-job-schedule-shift')?.id),
      ),
      driver_day_time_card_constraint_details: [
        {
          id: Number(minimum.id),
          constraint_type: minimum.text('constraint-type'),
          constrained_amount: minimum.number('constrained-amount'),
        },
      ],
    };
  });
}

const sideOf = (allocation: Row) =>
  SIDES.find(
    (side) => allocation.one('service-type-unit-of-measure')?.text('name') === SHORTFALL_UNITS[side],
  );

export const shortfallsOfDays = resource('trucker-shift-sets', {
  meta: { shortfall_calculation_details: (day) => SIDES.map((side) => ({ [side]: groupsOf(day, side) })) },
});

/** Adds a line to the time card for each share. It has an amount only on the side that the shortfall is for. */
export const shortfallAllocations = resource(ALLOCATIONS, {
  declares: { attributes: ['service-type-unit-of-measure-id'] },
  required: ['quantity', 'service-type-unit-of-measure'],
  dependents: [LINES],
  onCreate: applyShares,
  onUpdate: applyShares,
});

const sharesOf = (allocation: Row) =>
  (allocation.get('time-card-shortfall-allocation-quantities-attributes') ?? []) as {
    time_card_id: string;
    quantity: number;
    percentage: number;
  }[];

function applyShares(allocation: Row): void {
  const { db } = allocation;
  const side = sideOf(allocation);
  const shares = sharesOf(allocation);

  if (!side) throw invalid({ 'service-type-unit-of-measure': 'is not a shortfall' });
  for (const line of allocation.many(LINES)) line.remove();

  const lines = shares.map(({ time_card_id, quantity }) =>
    db.add(LINES, {
      quantifies: db.get('time-cards', time_card_id),
      'service-type-unit-of-measure': allocation.one('service-type-unit-of-measure'),
      quantity,
      [`quantity-${side}`]: quantity,
      [`rate-amount-${side}`]: 1,
      [`amount-${side}`]: quantity,
    }),
  );

  allocation.set({ [LINES]: lines });
}

/** Gives the shortfalls that were allocated to these cards the amounts that follow from today's constraints. */
export function reConstrain(cards: readonly Row[]): void {
  const allocations = uniq(
    cards.flatMap((card) =>
      card.db.all(ALLOCATIONS).filter((allocation) => allocation.many('time-cards').includes(card)),
    ),
  );

  for (const allocation of allocations) {
    const side = sideOf(allocation);
    const covered = allocation.many('time-cards');
    const shift = side && covered[0] && shiftOn(covered[0], side);
    if (!side || !shift) continue;

    const quantity = missingFrom(minimumFor(shift), covered, side);
    const shares = sharesOf(allocation).map((share) => ({
      ...share,
      quantity: roundTo(quantity * share.percentage, 2),
    }));
    allocation.set({ quantity, 'time-card-shortfall-allocation-quantities-attributes': shares });
    applyShares(allocation);
  }
}

/** The second trucker is guaranteed more than most of its days earn. */
export const shortfallsSeed = seed('shortfalls', [ratesSeed], ({ db }) => {
  db.add('shift-set-time-card-constraints', {
    name: 'Daily guarantee',
    constrained: db.where('rate-agreements', { seller: 'Trucker|2' })[0],
    status: 'active',
    'constraint-type': 'minimum',
    'service-type-unit-of-measures-constraint-type': 'applicable',
    'shift-set-grouped-by': 'broker',
    'constrained-amount': 1100,
    'can-delete': true,
  });
});
