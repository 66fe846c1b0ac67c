import { CHICAGO } from '@testing/zones';
import { expect, test } from 'vitest';
import { estimateMargin } from './margin-estimate';
import { computeStartAt, isNightJob } from './plan-start';
import { ClashingJobProductionPlanList } from './readouts/clashing-job-production-plan-list';
import { summarizeTruckProductivity } from './truck-productivity';

const shift = (totalRevenueAmount: number | null, totalCostAmount: number | null) => ({
  hasTimeCards: totalRevenueAmount !== null,
  totalRevenueAmount,
  totalCostAmount,
});

test('a shift without time cards is priced as a typical one', () => {
  expect(estimateMargin([shift(1000, 750), shift(600, 450), shift(0, 100), shift(null, null)])).toEqual({
    medianRevenue: 800,
    medianMarginPercent: 0.25,
    medianMargin: 200,
    estimatedCost: 600,
    medianCost: 600,
    revenue: 2400,
    cost: 1900,
    margin: 500,
    marginPercent: (500 / 2400) * 100,
  });
});

test('a loss without revenue is 0 percent', () => {
  expect(estimateMargin([shift(0, 100)])).toMatchObject({ margin: -100, marginPercent: 0 });
});

test('truck states are summed as working or waiting', () => {
  const stateLog = [
    { name: 'staggered_start', duration: 5 },
    { name: 'driving_loaded', duration: 20 },
    { name: 'wait_to_handle', duration: 10 },
    { name: 'padding' },
  ];

  expect(summarizeTruckProductivity([{ stateLog }], 120)).toEqual([
    { key: 'productive', label: 'Working', minutes: 20, cost: 40 },
    { key: 'non_productive', label: 'Waiting', minutes: 10, cost: 20 },
  ]);
});

test.each([
  ['13:30', '2024-01-15T19:30:00Z', false],
  ['23:30', '2024-01-16T05:30:00Z', true],
  [null, '2024-01-15T06:00:00Z', false],
])('a start written as %s', (startTime, instant, isNight) => {
  const plan = { startOn: '2024-01-15', startTime, timeZoneId: CHICAGO } as const;

  expect([computeStartAt(plan), isNightJob(plan)]).toEqual([new Date(instant), isNight]);
});

test.each([
  [[['A', 'B'], ['C']], false],
  [[['A', 'B'], ['B']], true],
  [[['A', 'A']], true],
  [[[''], ['']], false],
])('raw job numbers %j clash: %s', (numbers, isClashing) => {
  const list = new ClashingJobProductionPlanList(numbers.map((rawJobNumbers) => ({ rawJobNumbers })));

  expect(list.isNamesClashing).toBe(isClashing);
});
