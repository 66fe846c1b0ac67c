import type { RevenueItemEstimates } from '@records/project-estimates/effective-estimates';
import { expect, test } from 'vitest';
import { type ProfitTotals, profitTotalsByEstimateSet, profitTotalsByRevenueItem } from './profit-totals';

type Part = [phase: number, quantity: number, price: string, cost: number];

const itemOf = (id: number, ...parts: Part[]): RevenueItemEstimates => ({
  project_revenue_item_id: id,
  project_revenue_item_name: `Item ${id}`,
  project_revenue_item_external_developer_revenue_item_id: null,
  project_revenue_item_quantity_estimate_estimate: null,
  project_revenue_item_price_estimate_price_per_unit: null,
  project_phase_revenue_item_estimates: parts.map(([phase, quantity, price, cost]) => ({
    project_phase_revenue_item_id: id * 10 + phase,
    project_phase_id: phase,
    project_phase_name: `Phase ${phase}`,
    project_phase_sequence_index: phase,
    project_phase_revenue_item_quantity_estimate_estimate: { mean: quantity },
    project_phase_revenue_item_price_estimate_price_per_unit: price,
    project_phase_cost_item_estimates: [
      {
        project_phase_cost_item_id: id,
        project_phase_cost_item_name: 'Paver',
        project_phase_cost_item_price_estimate_estimate: { mean: cost },
        project_phase_cost_item_quantity_estimate_estimate: { mean: quantity },
      },
    ],
  })),
});

test('revenue, cost and profit add up by item and by phase, for each estimate set', () => {
  const sets = [
    {
      id: 'bid',
      effectiveEstimates: [itemOf(1, [1, 100, '20', 15], [2, 40, '20', 22]), itemOf(2, [1, 10, '8.5', 8])],
    },
    { id: 'forecast', effectiveEstimates: [itemOf(1, [1, 120, '20', 15])] },
  ];
  const rows = (totals: ProfitTotals[]): unknown[] =>
    totals.map(({ name, totals: sums, parts }) => [
      name,
      ...sums.map((sum) => [sum.estimateSetId, sum.totalRevenue, sum.totalCost, sum.profit].join(' ')),
      ...rows(parts),
    ]);

  expect(rows(profitTotalsByRevenueItem(sets))).toEqual([
    [
      'Item 1',
      'bid 2800 2380 420',
      'forecast 2400 1800 600',
      ['Phase 1', 'bid 2000 1500 500', 'forecast 2400 1800 600'],
      ['Phase 2', 'bid 800 880 -80'],
    ],
    ['Item 2', 'bid 85 80 5', ['Phase 1', 'bid 85 80 5']],
  ]);
  expect(rows(profitTotalsByEstimateSet(sets))).toEqual([
    [
      'Phase 1',
      'bid 2085 1580 505',
      'forecast 2400 1800 600',
      ['Item 1', 'bid 2000 1500 500', 'forecast 2400 1800 600'],
      ['Item 2', 'bid 85 80 5'],
    ],
    ['Phase 2', 'bid 800 880 -80', ['Item 1', 'bid 800 880 -80']],
  ]);
});
