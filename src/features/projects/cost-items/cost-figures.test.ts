import { expect, test } from 'vitest';
import { costFigures } from './cost-figures';

const entry = (price: number) => ({
  project_phase_cost_item_id: 1,
  project_phase_cost_item_name: 'Roller',
  project_phase_cost_item_price_estimate_estimate: { mean: price },
  project_phase_cost_item_quantity_estimate_estimate: { mean: 10 },
});

const FACTS = {
  entries: [entry(8)],
  backupEntries: [entry(20)],
  phaseQuantity: 100,
  produced: 25,
  actuals: [{ quantity: 2, costAmount: 50 }],
};

test.each([
  [
    {},
    {
      difference: -120,
      estimatedCostAmountForActual: 20,
      revenueItemQuantityPerCostItemQuantity: 12.5,
      costPerRevenueUnit: 2,
    },
  ],
  [{ phaseQuantity: 0 }, { estimatedCostAmountForActual: null }],
  [{ phaseQuantity: null }, { estimatedCostAmountForActual: 0 }],
  [{ produced: null }, { estimatedCostAmountForActual: null, costPerRevenueUnit: null }],
  [{ backupEntries: [] }, { difference: null }],
  [
    { actuals: [] },
    { actualCost: null, revenueItemQuantityPerCostItemQuantity: null, costPerRevenueUnit: null },
  ],
  [{ produced: 0 }, { revenueItemQuantityPerCostItemQuantity: null, costPerRevenueUnit: null }],
])('with %o the figures are %o', (facts, figures) => {
  expect(costFigures({ ...FACTS, ...facts })).toMatchObject(figures);
});
