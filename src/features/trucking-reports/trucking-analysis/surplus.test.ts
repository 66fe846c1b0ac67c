import { expect, test } from 'vitest';
import { opportunitySum, underTarget, weightedSurplus } from './surplus';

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

test('a group without a known surplus changes neither the average nor the opportunity', () => {
  const groups = [row(0.5, 300), row(null, 200)];

  expect(weightedSurplus(groups)).toBeCloseTo(0.5);
  expect(weightedSurplus([row(null, 200)])).toBeNull();
  expect(opportunitySum(groups, 0.2)).toBeCloseTo(90);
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
