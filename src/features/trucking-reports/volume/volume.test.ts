import { SummaryTable } from '@records/summaries/summary-table';
import { expect, test } from 'vitest';
import { contractorShares, driverDaysByRank, weeksWithRunningTotals } from './volume';

type Values = ConstructorParameters<typeof SummaryTable>[0]['values'];

const tableOf = (levels: string[], headers: string[], values: Values) =>
  new SummaryTable({ levels, headers, values, hasTotal: true });

test('a year’s running hours and tons start anew, a week without tons adds none, and the total is no week', () => {
  const weeks = weeksWithRunningTotals(
    tableOf(
      ['year', 'week'],
      ['year', 'week', 'hours_sum', 'tons_sum'],
      [
        [2023, 52, 10, 100],
        [2024, 1, 5, null],
        [2024, 2, 7, 40],
        [null, null, 22, 140],
      ],
    ),
  );

  expect(weeks.map((week) => [week.hoursSoFar, week.tonsSoFar])).toEqual([
    [10, 100],
    [5, 0],
    [12, 40],
  ]);
});

test('contractors are ranked with their running shares, without the total row', () => {
  const shares = contractorShares(
    tableOf(
      ['contractor'],
      ['contractor', 'contractor_name', 'driver_days'],
      [
        [2, 'B', 3],
        [null, 'C', 1],
        [1, 'A', 6],
        [null, null, 10],
      ],
    ),
  );

  expect(shares.map((each) => [each.contractorName, each.driverDaysPct, each.runningPct])).toEqual([
    ['A', 0.6, 0.6],
    ['B', 0.3, 0.9],
    ['C', 0.1, 1],
  ]);
});

test('the whole period is not taken for its busiest day', () => {
  const days = tableOf(
    ['date'],
    ['date', 'driver_days'],
    [
      ['2024-05-01', 3],
      ['2024-05-02', null],
      ['2024-05-03', 2.9],
      [null, 5],
    ],
  );

  expect(driverDaysByRank(days)).toEqual([3, 2, 0]);
});
