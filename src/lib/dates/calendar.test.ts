import { monthsBetween } from '@spare/dates/day';
import { pickedDayRange, singleDayRange } from '@spare/dates/day-ranges';
import { narrowShiftDates, widenShiftDates } from '@spare/dates/shift-date-filters';
import { CHICAGO, TOKYO } from '@testing/zones';
import { describe, expect, test } from 'vitest';
import {
  addDays,
  dayOf,
  daysBetween,
  endOfDay,
  firstDayOf,
  isValidIsoDate,
  lastDayOf,
  startOfDay,
} from './day';
import { isNightTime } from './day-parts';
import { dayBounds, namedDateRanges } from './day-ranges';
import { hoursBetween, isValidDate } from './instant';
import { addDaysInZone, buildNewTime, instantAt, isValidTime } from './time-of-day';
import { parseDay } from './typed-day';

test('only real, strictly written days and times are valid', () => {
  expect(
    ['2024-02-29', '2024-02-30', '2024-2-3', '2024-02-03T00:00', '', null].filter(isValidIsoDate),
  ).toEqual(['2024-02-29']);
  expect(['06:30', '6:30', '24:00', '12:60', null].filter(isValidTime)).toEqual(['06:30']);
  expect(['2024-02-03T10:00:00Z', 'soon', '', null].filter(isValidDate)).toEqual(['2024-02-03T10:00:00Z']);
});

test.each([
  ['12/31', 'future', '2027-12-31'],
  ['1/5', 'future', '2027-01-05'],
  ['1/5', 'past', '2027-01-05'],
  ['1/6', 'past', '2026-01-06'],
  ['12/31/2026', 'future', '2026-12-31'],
  ['12/31', 'upcoming', '2026-12-31'],
  ['11/5', 'upcoming', '2027-11-05'],
] as const)('on January 5, "%s" as a day of the kind "%s" is %s', (text, tense, expected) => {
  expect(parseDay(text, '2027-01-05', tense)).toBe(expected);
});

test.each([
  ['2026-12-10', '2027-01-01', '2027-12-31'],
  ['2027-01-11', '2027-01-01', '2027-12-31'],
  ['2027-01-11', '2026-12-01', '2026-12-31'],
  ['2027-01-11', '2024-06-01', '2026-12-31'],
])('on %s, what holds from %s until "12/31" ends on %s', (today, since, expected) => {
  expect(parseDay('12/31', today, 'upcoming', since)).toBe(expected);
});

test('"2/29" is a day only when a leap year is near', () => {
  expect(parseDay('2/29', '2027-02-26')).toBeUndefined();
  expect(parseDay('2/29', '2027-12-30')).toBe('2028-02-29');
});

test('lists the days and months of a range', () => {
  expect(daysBetween('2024-01-30', '2024-02-02')).toEqual([
    '2024-01-30',
    '2024-01-31',
    '2024-02-01',
    '2024-02-02',
  ]);
  expect(daysBetween('2024-01-30', '2024-01-01')).toEqual(['2024-01-30']);

  const months = monthsBetween('2023-12-31', '2024-03-10');
  expect(months.map(({ year, month, name, days }) => [year, month, name, days.length])).toEqual([
    [2023, 12, 'December', 1],
    [2024, 1, 'January', 31],
    [2024, 2, 'February', 29],
    [2024, 3, 'March', 10],
  ]);
});

test('weeks run from Sunday to Saturday', () => {
  expect([firstDayOf('week', '2024-03-10'), lastDayOf('week', '2024-03-10')]).toEqual([
    '2024-03-10',
    '2024-03-16',
  ]);
});

describe('across a clock change', () => {
  test('days are counted by the calendar and hours by the clock', () => {
    expect(addDays('2024-03-09', 2)).toBe('2024-03-11');
    expect(daysBetween('2024-11-02', '2024-11-04')).toHaveLength(3);
    expect(hoursBetween(startOfDay('2024-03-10', CHICAGO), endOfDay('2024-03-10', CHICAGO))).toBeCloseTo(23);
    expect(hoursBetween(startOfDay('2024-11-03', CHICAGO), endOfDay('2024-11-03', CHICAGO))).toBeCloseTo(25);
  });

  test('a moved time keeps its reading of the clock', () => {
    const saturday = instantAt('2024-03-09', '06:30', CHICAGO);

    expect(saturday).toEqual(new Date('2024-03-09T12:30:00Z'));
    expect(addDaysInZone(saturday, 1, CHICAGO)).toEqual(new Date('2024-03-10T11:30:00Z'));
    expect(buildNewTime(saturday, CHICAGO, { month: 7, day: 4 })).toEqual(new Date('2024-07-04T11:30:00Z'));
  });
});

test('the zone decides the day and whether it is night', () => {
  expect(dayOf('2024-06-02T03:00:00Z', CHICAGO)).toBe('2024-06-01');
  expect(dayOf('2024-06-02T03:00:00Z', TOKYO)).toBe('2024-06-02');

  const isNightAt = (time: string) => isNightTime(instantAt('2024-06-01', time, CHICAGO), CHICAGO);
  expect(['03:59', '04:00', '14:59', '15:00'].map(isNightAt)).toEqual([true, false, false, true]);
  expect(isNightTime(null, CHICAGO)).toBe(false);
});

test('named ranges follow the day on which they are read', () => {
  expect(namedDateRanges('2024-03-16')).toEqual([
    { name: 'last_two_weeks', startOn: '2024-03-01', endOn: '2024-03-15' },
    { name: 'last_one_week', startOn: '2024-03-08', endOn: '2024-03-15' },
    { name: 'yesterday', startOn: '2024-03-15', endOn: '2024-03-15' },
    { name: 'today', startOn: '2024-03-16', endOn: '2024-03-16' },
  ]);
  expect(namedDateRanges('2024-03-17').at(-1)?.startOn).toBe('2024-03-17');
});

test('a blank day or a half-chosen range gives no range', () => {
  expect(singleDayRange('2024-03-31', 1)).toEqual({ startOn: '2024-04-01', endOn: '2024-04-01' });
  expect(singleDayRange('')).toBeUndefined();
  expect(pickedDayRange({ start: '2024-03-31' })).toBeUndefined();
});

test('a one-day shift filter widens once, and narrows again', () => {
  const oneDay = { shiftDateMin: '2024-03-31', shiftDateMax: '2024-03-31' };
  const widened = widenShiftDates(oneDay);

  expect(widened.shiftDateMin).toBe('2024-03-01');
  expect(widenShiftDates(widened)).toEqual(widened);
  expect(narrowShiftDates(widened)).toEqual(oneDay);
});

test('a filter by instants takes whole days of the zone, and leaves out an end that is no day', () => {
  expect(dayBounds('created-at', { startOn: '2024-01-30', endOn: '2024-01-30' }, CHICAGO)).toEqual({
    'created-at-min': '2024-01-30T06:00:00.000Z',
    'created-at-max': '2024-01-31T05:59:59.999Z',
  });
  expect(dayBounds('start_at', { startOn: 'soon', endOn: '2024-07-01' }, CHICAGO)).toEqual({
    start_at_max: '2024-07-02T04:59:59.999Z',
  });
});
