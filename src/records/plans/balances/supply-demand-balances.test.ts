import { expect, test } from 'vitest';
import { smoothDemands } from './minute-balances';
import { supplyDemandBalances } from './supply-demand-balances';
import { coerceTransactions, coerceTrucks } from './wire-balances';

const at = (time: string) => `2026-06-10T${time}Z`;
const load = (start: string, end: string) => ({
  at: at(start),
  truckStartAt: at(start),
  truckEndAt: at(end),
});
const truck = { startAt: at('07:00:00'), endAt: at('07:03:00'), costPerHour: 120 };

test.each([
  [[1, 1, 3, 3, 3, 0, 0, 0], 1, 3, [1, 1, 3, 3, 0, 0, 0, 0]],
  [[3, 1, 1, 3, 3], 1, 120, [3, 3, 3, 3, 3]],
  [[4, 4, 2, 2], 4, 120, [2, 2, 2, 2]],
])('demands %j in windows of %d, looking %d ahead', (demands, windowLength, lookAhead, practical) => {
  expect(smoothDemands(demands, windowLength, lookAhead)).toEqual(practical);
});

test('counts by whole minutes, and prices the surplus', () => {
  const result = supplyDemandBalances({
    transactions: [load('07:00:40', '07:02:10')],
    trucks: [truck, truck],
    plannedTransactions: [load('07:00:00', '07:03:00'), load('07:02:00', '07:02:30')],
  });

  expect(result.balances.map(({ demand }) => demand)).toEqual([1, 1, 1, 0]);
  expect(result).toMatchObject({
    supply: 8,
    cost: 16,
    surplusPct: 5 / 8,
    surplusCost: 10,
    averageActualTrucks: 2,
    plannedDemand: 5,
  });
  expect(result.rampUpPoints.map((minute) => minute.at)).toEqual([
    new Date(at('07:00:00')),
    new Date(at('07:02:00')),
  ]);
});

test('ready balances take the place of computed ones, even when there are none', () => {
  expect(supplyDemandBalances({ trucks: [truck], balances: [] })).toMatchObject({
    balances: [],
    surplusPct: null,
    practicalSurplusCost: 0,
    averagePracticalSurplus: null,
    isInvalid: true,
  });
});

test('one load or truck without a time, or with a wrong one, makes no balance of all the years since', () => {
  const wire = (start: string | null) => ({
    at: at('07:00:00'),
    truck_start_at: start,
    truck_end_at: at('07:03:00'),
  });

  const loads = coerceTransactions([wire(at('07:00:00')), wire(null)]);
  expect(supplyDemandBalances({ plannedTransactions: loads, balances: [] }).plannedBalances).toHaveLength(4);
  expect(coerceTrucks([{ start_at: null, end_at: at('07:03:00') }])).toEqual([]);

  const wrong = load('07:00:00', '07:03:00');
  const transactions = [wrong, { ...wrong, truckEndAt: '2062-06-10T07:03:00Z' }];
  expect(supplyDemandBalances({ transactions }).balances).toEqual([]);
});
