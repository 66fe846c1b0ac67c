import { SummaryTable } from '@records/summaries/summary-table';
import { expect, test } from 'vitest';
import { daysByRelease, formatDateRangeLabel, isWorkday, rangeOptions } from './periods';
import { calculateGPSByBroker, countedRows, gpsScore } from './tracked-share';

test('"Last 14 Days" is the week before the last, also across a new year', () => {
  const options = rangeOptions('2024-01-10');

  expect(options[1]).toMatchObject({ days: { startOn: '2023-12-27', endOn: '2024-01-02' } });
  expect(options.map(({ value }) => value).slice(2)).toEqual([
    'lastMonth',
    'month_2023-12',
    'month_2023-11',
    'month_2023-10',
    'month_2023-09',
    'month_2023-08',
    'month_2023-07',
    'year_2023',
  ]);
});

test.each([
  ['2024-03-01', '2024-03-31', 'March 2024'],
  ['2024-01-01', '2024-03-31', 'Jan - Mar 2024'],
  ['2023-11-01', '2024-02-29', 'Nov 2023 - Feb 2024'],
  ['2024-04-28', '2024-05-04', 'Apr 28 - May 4'],
])('%s to %s is headed %s', (startOn, endOn, label) => {
  expect(formatDateRangeLabel({ startOn, endOn })).toBe(label);
});

test('Sundays are left out, and Saturdays are not', () => {
  expect(['2024-05-11', '2024-05-12', '2024-05-13'].filter(isWorkday)).toEqual(['2024-05-11', '2024-05-13']);
});

test('a day belongs to the newest release by then, and to none before the oldest', () => {
  const releases = [{ createdOn: '2024-05-10' }, { createdOn: '2024-05-08' }];

  expect(daysByRelease(['2024-05-11', '2024-05-10', '2024-05-09', '2024-05-07'], releases)).toEqual([
    { release: releases[0], dates: ['2024-05-11', '2024-05-10'] },
    { release: releases[1], dates: ['2024-05-09'] },
  ]);
});

test('only shifts that expect time cards count, each by its weight', () => {
  const rows = countedRows(
    new SummaryTable({
      levels: ['broker', 'expects_time_cards'],
      headers: ['broker', 'broker_name', 'expects_time_cards', 'gps_tracked_hours_pct', 'shift_count'],
      values: [
        [1, 'North', false, 0, 50],
        [1, 'North', true, 0.876, 30],
        [1, 'North', true, 0.5, 10],
        [null, null, null, 0.4, 90],
      ],
      hasTotal: true,
    }),
  );

  expect(calculateGPSByBroker(rows, '1')).toBe(88);
  expect(calculateGPSByBroker(rows, '2')).toBe(0);
  expect(gpsScore(rows, '1')).toMatchObject({ share: expect.closeTo(0.782), shifts: 40 });
  expect(gpsScore(rows, '2')).toEqual({ score: 0, share: 0, shifts: 0 });
});
