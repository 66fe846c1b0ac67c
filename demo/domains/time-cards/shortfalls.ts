import type { Row } from '@demo/database/row';
import { invalid } from '@demo/engine/refusal';
import { resource } from '@demo/engine/resource';
import { seed } from '@demo/engine/seed';
import { groupToMap } from '@lib/lists/group-by';
import { roundTo } from '@lib/numbers/arithmetic';
import { sumBy } from '@lib/numbers/statistics';
import { appliesTo, termsOf } from '../rates/matching';
import { ratesSeed } from '../rates/rates.seed';
import { LINES, SIDES, type Side, serviceOf, shiftOn } from './pricing';
const ALLOCATIONS = 'driver-day-shortfall-allocations';
const SHORTFALL_UNITS = { customer: 'Shortfall Customer Amount', broker: 'Shortfall Broker Amount' };

function minimumFor(shift: Row): Row | undefined {
  return shift
    .many('tender')
    .flatMap(termsOf)
    .flatMap((terms) => shift.db.where('shift-set-time-card-constraints', { constrained: terms }))
    .find((constraint) => constraint.text('constraint-type') === 'minimum' && appliesTo(constraint, shift));
}

/** One group for each minimum that covers some of the day's cards. */
function groupsOf(day: Row, side: Side) {
  const byMinimum = groupToMap(day.many('tender-job-schedule-shifts.time-cards'), (card) => {
    const shift = shiftOn(card, side);

    return shift && minimumFor(shift);
  });

  return [...byMinimum].flatMap(([minimum, cards]) => {
    if (!minimum) return [];

    const lines = cards.flatMap((card) => card.many(LINES));
    const earned = sumBy(
      lines.filter((line) => serviceOf(line) !== 'Shortfall'),
      (line) => line.number(`amount-${side}`),
    );
    const amount = Math.max(0, roundTo(minimum.number('constrained-amount') - earned, 2));
    const allocation = day.db
      .all(ALLOCATIONS)
      .find((each) => sideOf(each) === side && each.many('time-cards').some((card) => cards.includes(card)));
    const isInvoiced = cards.some((card) => card.many('invoices').length > 0);

    return {
      is_on_shortfall_tender: true,
      is_tender_amount_constrained: amount > 0 || Boolean(allocation),
      is_shortfall_allocatable: !isInvoiced,
      is_shortfall_allocated: Boolean(allocation),
      shortfall_not_allocatable_reasons: isInvoiced ? ['A time card is invoiced already'] : [],
      shortfall_amount: allocation?.number('quantity') ?? amount,
      shortfall_allocation_id: allocation ? Number(allocation.id) : null,
      constrained_driver_day_tender_job_schedule_shift_ids: cards.map((card) =>
        Number(card.one('tender-job-schedule-shift')?.id),
      ),
      driver_day_time_card_constraint_details: [
        {
          id: Number(minimum.id),
          constraint_type: 'minimum',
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

/** Each share becomes a line of its card, worth its quantity on that one side. */
export const shortfallAllocations = resource(ALLOCATIONS, {
  declares: { attributes: ['service-type-unit-of-measure-id'] },
  required: ['quantity', 'service-type-unit-of-measure'],
  dependents: [LINES],
  onCreate: applyShares,
  onUpdate: applyShares,
});

function applyShares(allocation: Row): void {
  const { db } = allocation;
  const side = sideOf(allocation);
  const shares = allocation.get('time-card-shortfall-allocation-quantities-attributes') as {
    time_card_id: string;
    quantity: number;
  }[];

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

/** The second trucker is guaranteed more than most of its days earn. */
export const shortfallsSeed = seed('shortfalls', [ratesSeed], ({ db }) => {
  db.add('shift-set-time-card-constraints', {
    name: 'Daily guarantee',
    constrained: db.where('rate-agreements', { seller: 'Trucker|2' })[0],
    status: 'active',
    'constraint-type': 'minimum',
    'constrained-amount': 1100,
    'can-delete': true,
  });
});
