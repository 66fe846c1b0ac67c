import { expect, test } from 'vitest';
import { daysOrDefault, PAST_WEEK, THIS_YEAR } from './periods';

test('the presets count in whole months and years, also across a new year', () => {
  expect(THIS_YEAR.presets('2024-03-15').map(Object.values)).toEqual([
    ['Previous Month', '2024-02-01', '2024-02-29'],
    ['Past 3 Months', '2024-01-01', '2024-03-15'],
    ['Past 6 Months', '2023-10-01', '2024-03-15'],
    ['This Year', '2024-01-01', '2024-03-15'],
    ['Previous Year', '2023-01-01', '2023-12-31'],
  ]);
  expect(THIS_YEAR.presets('2024-01-31')[0]).toMatchObject({ startOn: '2023-12-01', endOn: '2023-12-31' });
});

test.each([
  ['2024-02-01', '2024-02-03', '2024-02-01', '2024-02-03'],
  ['2024-02-30', '2024-03-10', '2024-03-08', '2024-03-10'],
  ['2024-02-01', 'soon', '2024-02-01', '2024-03-15'],
  ['2024-02-03', '2024-02-01', '2024-03-08', '2024-03-15'],
])('the address %s to %s shows %s to %s', (startOn, endOn, ...shown) => {
  const fallback = { startOn: '2024-03-08', endOn: '2024-03-15' };

  expect(Object.values(daysOrDefault({ startOn, endOn }, fallback))).toEqual(shown);
});

test.each([
  ['2024-03-14', '2024-03-08', '2024-03-14'],
  ['2024-02-20', '2024-02-13', '2024-02-20'],
])('the past week with the last day %s alone runs from %s to %s', (endOn, ...shown) => {
  expect(
    Object.values(daysOrDefault({ startOn: '', endOn }, PAST_WEEK.default('2024-03-15', endOn))),
  ).toEqual(shown);
});
