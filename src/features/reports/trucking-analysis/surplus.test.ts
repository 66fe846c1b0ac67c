import { expect, test } from 'vitest';
import { groupings, inOrderSince, opportunitySum, underTarget, weightedSurplus } from './surplus';

const row = (surplus: number | null, spend: number, tons = 900, goal = 1000) => ({
  actual_practical_surplus_pct: surplus,
  truck_spend_sum: spend,
  tons_sum: tons,
  goal_tons_sum: goal,
});

test('the surplus is weighed by the spend, and a group below the target counts against the others', () => {
  expect(weightedSurplus([row(0.5, 300), row(0.1, 100)])).toBeCloseTo(0.4);
  expect(weightedSurplus([row(0.5, 0)])).toBeNull();
  expect(opportunitySum([row(0.5, 300), row(0.1, 100)], 0.2)).toBeCloseTo(80);
});

test('days below the target are listed only with spend and most of their goal, the tightest first', () => {
  const days = [
    row(0.1, 5),
    row(-0.3, 5),
    row(0.2, 5),
    row(null, 5),
    row(0, 0),
    row(0, 5, 800),
    row(0, 5, 9, 0),
  ];

  expect(underTarget(days, 0.2)).toEqual([days[1], days[0]]);
});

test.each([
  ['month', '2025-12-28', [1, 6, 12], [12, 1, 6]],
  ['week', '2025-12-30', [1, 26, 53], [53, 1, 26]],
  ['week', '2026-01-05', [1, 2, 53], [2, 53, 1]],
])('by %s, a period since %s begins with its first', (level, startOn, numbers, ordered) => {
  const first = groupings.find((grouping) => grouping.level === level)?.numberOf?.(startOn) ?? 0;

  expect(inOrderSince(first, numbers, (number) => number)).toEqual(ordered);
});
