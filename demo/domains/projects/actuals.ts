import type { Row, Values } from '@demo/database/row';
import { resource, type Rules } from '@demo/engine/resource';
import { roundTo } from '@lib/numbers/arithmetic';
import { sumBy } from '@lib/numbers/statistics';
import { isCounted, tonsOfTickets } from '../tickets/tickets';
import { meanOf, revenuePriceOf } from './estimates';

const REBUILD_MS = 1000;

const BID = 'project-phase-revenue-item.project-phase.project.bid-estimate-set';

const totalOf = (rows: readonly Row[], amount: string) =>
  roundTo(
    sumBy(rows, (row) => row.number(amount)),
    2,
  );

/** Returns the rules for a type's three actual amounts. The path leads from the type to its phase revenue items. */
export function actualAmounts(...path: string[]): Rules['meta'] {
  const total = (row: Row, amount: string) =>
    totalOf(row.many([...path, 'project-phase-revenue-item-actuals'].join('.')), amount);

  return {
    actual_revenue_amount: (row) => total(row, 'revenue-amount').toFixed(2),
    actual_cost_amount: (row) => total(row, 'cost-amount').toFixed(2),
    actual_profit_amount: (row) => (total(row, 'revenue-amount') - total(row, 'cost-amount')).toFixed(2),
  };
}

export const revenueActuals = resource('project-phase-revenue-item-actuals', {
  dependents: ['project-phase-cost-item-actuals'],
  computed: {
    'revenue-amount': (actual) => {
      const price = revenuePriceOf(
        actual.one('project-phase-revenue-item.project-revenue-item'),
        actual.one(BID),
      );
      return roundTo(actual.number('quantity') * (price ?? 0), 2);
    },
    'cost-amount': (actual) => totalOf(actual.many('project-phase-cost-item-actuals'), 'cost-amount'),
  },
});

export const costActuals = resource('project-phase-cost-item-actuals', {
  computed: {
    'price-per-unit': (actual) => {
      const item = actual.one('project-phase-cost-item');
      return actual.get('price-per-unit-explicit') ?? meanOf(item, 'price-estimates', item?.one(BID));
    },
    'cost-amount': (actual) => roundTo(actual.number('quantity') * actual.number('price-per-unit'), 2),
  },
});

/**
 * Returns how much a plan has used of a cost item. For trucking by the hour, the approved time cards say so. For anything else, it
 * is as much as was produced.
 */
function usesOf(item: Row, plan: Row | undefined, producedQuantity: number): Values[] {
  const isHourlyTrucking =
    item.one('project-resource-classification')?.text('name') === 'Trucking' &&
    item.one('unit-of-measure')?.text('name') === 'Hour';
  const cards = isHourlyTrucking ? (plan?.many('time-cards') ?? []) : [];
  const approved = cards.filter(
    (card) => card.text('status') === 'approved' && card.number('total-hours') > 0,
  );
  if (approved.length === 0) return [{ quantity: producedQuantity }];

  return approved.map((card) => ({
    'cost-code-allocation': card.one('time-card-cost-code-allocation') ?? null,
    quantity: card.number('total-hours'),
    'price-per-unit-explicit': card.number('customer-amount') / card.number('total-hours'),
  }));
}

/** Adds a plan's actuals. Its tickets say how much was produced, and the used amounts follow from that. Existing actuals stay. */
function buildActuals(booking: Row): void {
  const plan = booking.one('job-production-plan');
  const ofItem = {
    'job-production-plan': plan,
    'job-production-plan-project-phase-revenue-item': booking,
  };
  const quantity = tonsOfTickets(booking.many('job-production-plan.material-transactions').filter(isCounted));
  if (quantity === 0 || booking.many('project-phase-revenue-item-actuals').length > 0) return;

  const revenue = booking.db.add('project-phase-revenue-item-actuals', {
    ...ofItem,
    quantity,
    'project-phase-revenue-item': booking.one('project-phase-revenue-item'),
    'revenue-date': plan?.get('start-on'),
  });

  for (const item of booking.many('project-phase-revenue-item.project-phase-cost-items'))
    for (const use of usesOf(item, plan, quantity))
      booking.db.add('project-phase-cost-item-actuals', {
        ...ofItem,
        ...use,
        'project-phase-cost-item': item,
        'project-phase-revenue-item-actual': revenue,
      });
}

export const planBookings = resource('job-production-plan-project-phase-revenue-items', {
  required: ['job-production-plan', 'project-phase-revenue-item'],
  dependents: ['project-phase-revenue-item-actuals'],
  filters: { project: 'job-production-plan.project' },
  onUpdate(booking, { later }) {
    if (!booking.flag('should-update')) return;

    booking.set({ 'should-update': false });
    later(REBUILD_MS, () => buildActuals(booking));
  },
});
