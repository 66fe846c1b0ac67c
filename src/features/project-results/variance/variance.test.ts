import type {
  CostItemEstimates,
  PhaseRevenueItemEstimates,
  RevenueItemEstimates,
} from '@records/project-estimates/effective-estimates';
import { describe, expect, test } from 'vitest';
import { keyDrivers } from './key-drivers';
import { phaseVariances, profitChange } from './phase-variances';

const costOf = (id: number, quantity: number, price: number): CostItemEstimates => ({
  project_phase_cost_item_id: id,
  project_phase_cost_item_name: `Cost ${id}`,
  project_phase_cost_item_resource_classification_name: id % 2 ? 'Labor' : null,
  project_phase_cost_item_price_estimate_estimate: { mean: price },
  project_phase_cost_item_quantity_estimate_estimate: { mean: quantity },
});

type Part = [phase: number, quantity: number, price: number, ...costs: CostItemEstimates[]];

const itemOf = (id: number, ...parts: Part[]): RevenueItemEstimates => ({
  project_revenue_item_id: id,
  project_revenue_item_name: `Item ${id}`,
  project_revenue_item_external_developer_revenue_item_id: null,
  project_revenue_item_quantity_estimate_estimate: null,
  project_revenue_item_price_estimate_price_per_unit: null,
  project_phase_revenue_item_estimates: parts.map(
    ([phase, quantity, price, ...costs]): PhaseRevenueItemEstimates => ({
      project_phase_revenue_item_id: id * 10 + phase,
      project_phase_id: phase,
      project_phase_name: `Phase ${phase}`,
      project_phase_sequence_index: phase,
      project_phase_revenue_item_quantity_estimate_estimate: { mean: quantity },
      project_phase_revenue_item_price_estimate_price_per_unit: String(price),
      project_phase_cost_item_estimates: costs,
    }),
  ),
});

const setOf = (...effectiveEstimates: RevenueItemEstimates[]) => ({ effectiveEstimates });

const BASE = setOf(itemOf(1, [1, 100, 20, costOf(1, 100, 6), costOf(2, 8, 50)], [2, 40, 20]));

/** An item whose costs the set lacks. */
const withoutCosts = (item: RevenueItemEstimates): RevenueItemEstimates => ({
  ...item,
  project_phase_revenue_item_estimates: item.project_phase_revenue_item_estimates.map((part) => ({
    ...part,
    project_phase_cost_item_estimates: null,
  })),
});

describe('the impacts add up to the change in profit', () => {
  test.each([
    // The compared set earns 130 x 22 - (140 x 7 + 8 x 45) + 40 x 20 = 2,320. The base earns 1,800.
    [
      'of every quantity and price',
      itemOf(1, [1, 130, 22, costOf(1, 140, 7), costOf(2, 8, 45)], [2, 40, 20]),
      520,
    ],
    ['of an item that is gone', itemOf(1, [2, 40, 20]), -1000],
    ['of an item without a list of costs', withoutCosts(itemOf(1, [1, 100, 20], [2, 40, 20])), 1000],
    ['of an item and a cost that are new', itemOf(2, [3, 10, 30, costOf(9, 2, 40)]), -1580],
  ])('%s', (_, item, expected) => {
    const phases = phaseVariances(BASE, [setOf(item)]);

    expect(profitChange(phases, 0)).toBeCloseTo(expected);
  });

  test('from no quantity at all', () => {
    const nothing = setOf(itemOf(1, [1, 0, 20, costOf(1, 5, 6)]));
    const phases = phaseVariances(nothing, [setOf(itemOf(1, [1, 100, 25, costOf(1, 90, 7)]))]);

    expect(profitChange(phases, 0)).toBe(2500 - 630 + 30);
  });
});

test('an item that only a compared set has is unknown, and the base groups the costs by resource', () => {
  const [, , added] = phaseVariances(BASE, [setOf(itemOf(2, [3, 10, 30]))]);
  const [first] = phaseVariances(BASE, [BASE]);

  expect(added?.phaseRevenueItems[0]?.variance.name).toBe('Unknown');
  expect(first?.phaseRevenueItems[0]?.phaseResourceItems.map(({ name }) => name)).toEqual(['Labor']);
});

test.each([
  ['few items explain most', [50, 30, 15, 5], [50, 30, 15]],
  ['the cover widens at most twice', [90, 10], [90, 10]],
  ['one item explains nearly all', [1, 98, 0.5, 0.5], [98]],
  ['nothing differs', [0, 0], [0, 0]],
  ['there are no items', [], []],
])('key drivers: %s', (_, weights, expected) => {
  const items = weights.map((weight) => ({
    weight,
    variances: [
      {
        name: '',
        base: { quantity: 0, pricePerUnit: 0 },
        sets: [],
        pricePerUnitImpacts: [-weight],
        quantityImpacts: [0],
      },
    ],
  }));

  expect(keyDrivers(items, 0).map(({ weight }) => weight)).toEqual(expected);
});
