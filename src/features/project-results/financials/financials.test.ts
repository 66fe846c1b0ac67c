import type { CostItemEstimates, RevenueItemEstimates } from '@records/project-estimates/effective-estimates';
import { expect, test } from 'vitest';
import { compareCosts, costBasisOf } from './cost-comparison';
import { dayProfit, revenueItemProfit } from './estimates';

const cost = (id: number, price: number | null, quantity: number): CostItemEstimates => ({
  project_phase_cost_item_id: id,
  project_phase_cost_item_name: 'Trucking',
  project_phase_cost_item_price_estimate_estimate: price === null ? null : { mean: price },
  project_phase_cost_item_quantity_estimate_estimate: { mean: quantity },
});

const phase = (id: number, costs: CostItemEstimates[], quantity?: number) => ({
  project_phase_revenue_item_id: id,
  project_phase_id: id,
  project_phase_name: 'Paving',
  project_phase_sequence_index: id,
  project_phase_revenue_item_quantity_estimate_estimate: quantity ? { mean: quantity } : null,
  project_phase_revenue_item_price_estimate_price_per_unit: null,
  project_phase_cost_item_estimates: costs,
});

const BID: RevenueItemEstimates[] = [
  {
    project_revenue_item_id: 7,
    project_revenue_item_name: 'Surface course',
    project_revenue_item_external_developer_revenue_item_id: null,
    project_revenue_item_price_estimate_price_per_unit: '5',
    project_revenue_item_quantity_estimate_estimate: { mean: 1000 },
    project_phase_revenue_item_estimates: [
      phase(1, [cost(1, 30, 100), cost(2, null, 50)]),
      phase(2, [cost(3, 10, 100)], 400),
    ],
  },
];

const item = (projectRevenueItemId: string, projectPhaseId = '1') => ({
  quantity: 100,
  projectPhaseRevenueItem: { projectRevenueItemId, projectPhaseId },
});

test('an item bears the costs of its own phase, and the day those of all phases', () => {
  expect(revenueItemProfit(item('7'), BID)).toMatchObject({
    revenueAmount: 500,
    profit: 200,
    profitPercentage: 0.4,
  });
  expect(dayProfit([item('7')], BID)).toEqual({
    revenueAmount: 500,
    cost: 400,
    profit: 100,
    profitPercentage: 0.2,
  });
});

test('an item bears the costs of its own phase alone if that has a quantity, and so does the day', () => {
  // 100 of the 400 tons of the second phase, whose costs are 1,000.
  const planned = item('7', '2');

  expect(revenueItemProfit(planned, BID)).toMatchObject({ revenueAmount: 500, cost: 250 });
  expect(dayProfit([planned], BID)).toMatchObject({ revenueAmount: 500, cost: 250 });
});

test('an item without an estimate has no figures and leaves the day’s alone', () => {
  expect(revenueItemProfit(item('8'), BID)).toBeUndefined();
  expect(dayProfit([item('7'), item('8')], BID).profit).toBe(100);
  expect(dayProfit([item('8')], BID).profitPercentage).toBeNull();
});

test('an item without an estimated quantity has no margin, unless its phase has one', () => {
  const unmeasured = BID.map((estimate) => ({
    ...estimate,
    project_revenue_item_quantity_estimate_estimate: null,
  }));

  expect(revenueItemProfit(item('7'), unmeasured)).toBeUndefined();
  expect(dayProfit([item('7', '2')], unmeasured)).toMatchObject({ revenueAmount: 500, cost: 250 });
});

test('an item that has no price yet costs the day its share all the same', () => {
  const unpriced = BID.map((estimate) => ({
    ...estimate,
    project_revenue_item_price_estimate_price_per_unit: null,
  }));

  expect(dayProfit([item('7')], unpriced)).toMatchObject({ revenueAmount: 0, cost: 400, profit: -400 });
});

test('a day is a share of its phase’s quantity, or else of the whole', () => {
  expect(costBasisOf(item('7', '2'), BID[0], 80)).toMatchObject({
    estimatedQuantity: 400,
    plannedShare: 0.25,
    producedShare: 0.2,
  });
  expect(costBasisOf(item('7', '1'), BID[0], 80)).toMatchObject({ plannedShare: 0.1, producedShare: 0.08 });
});

test('costs are scaled to the day, and prices weighted by quantity', () => {
  const actual = (id: string, quantity: number, pricePerUnit: number) => ({
    projectPhaseCostItemId: id,
    quantity,
    pricePerUnit,
    costAmount: quantity * pricePerUnit,
  });
  const basis = {
    estimates: [cost(1, 30, 100), cost(3, 10, 100)],
    actuals: [actual('1', 1, 10), actual('1', 3, 20), actual('9', 5, 5)],
    plannedShare: 0.1,
    producedShare: 0.05,
  };

  expect(compareCosts(['1'], basis)).toMatchObject({
    costAmountPlanned: 300,
    costAmountExpected: 150,
    costAmountActual: 70,
    actualPricePerUnit: 17.5,
    estimatedPricePerUnit: 30,
  });
  expect(compareCosts(['3'], basis).actualPricePerUnit).toBeNull();
});
