import { withTotals } from '@records/projects/margin-scenario';
import { expect, test } from 'vitest';
import { differenceShare, marginRows, scenariosOf } from './margin-rows';

const scenarioOf = (...items: [id: number, revenueItem: number, revenue: string, profit: string][]) =>
  withTotals({
    project_phase_revenue_items: items.map(
      ([id, project_revenue_item_id, revenue_amount, profit_amount]) => ({
        id,
        project_revenue_item_id,
        revenue_amount,
        profit_amount,
      }),
    ),
  });

test('phases add up by revenue item, and one that the other scenario lacks counts as 0 there', () => {
  const base = scenarioOf([1, 7, '100.50', '10'], [2, 7, '50', '5'], [3, 8, '20', '2']);
  const compared = scenarioOf([2, 7, '40', '1'], [1, 7, '90', '9']);

  expect(
    marginRows([base], [compared]).map((row) => [
      row.id,
      row.baseScenarioRevenueAmount,
      row.comparedScenarioRevenueAmount,
      row.baseScenarioProfitAmount - row.comparedScenarioProfitAmount,
    ]),
  ).toEqual([
    ['7', 150.5, 130, 5],
    ['8', 20, 0, 2],
  ]);
});

test('a scenario without a kind is known by its place', () => {
  const scenarios = [scenarioOf([1, 7, '1', '1']), scenarioOf([1, 7, '2', '2'])];

  expect(scenariosOf([{ parsedScenarios: scenarios }], 'bid_estimate')).toEqual([scenarios[1]]);
});

test.each([
  [20, 0, 1],
  [0, 0, 0],
  [0, 5, null],
])('of a base of %d and %d beside it, the difference is a share of %s', (base, compared, expected) => {
  expect(differenceShare(base, compared)).toBe(expected);
});
