import { formatMinutes } from '@spare/dates/format-duration';
import { CHICAGO } from '@testing/zones';
import { expect, test } from 'vitest';
import { formatHoursMinutes, formatRelative } from './format-duration';
import { formatDay, formatInZone, formatTimeOfDay, stripYear } from './format-in-zone';

test.each([
  ['YYYY-MM-DD HH:mm:ss', '2024-07-02 18:05:09'],
  ['hh:mma', '06:05pm'],
  ['ddd, MMM Do [at] h A z', 'Tue, Jul 2nd at 6 PM CDT'],
  ['LT l', '6:05 PM 7/2/2024'],
  ['L', '07/02/2024'],
  ['LLL', 'July 2, 2024 6:05 PM'],
  ['LLLL', 'Tuesday, July 2, 2024 6:05 PM'],
  ['YYYY-MM-DDTHH:mmZ', '2024-07-02T18:05-05:00'],
])('writes %s', (pattern, text) => {
  expect(formatInZone(new Date('2024-07-02T23:05:09Z'), pattern, CHICAGO)).toBe(text);
});

test('writes days and times of day without a zone, and nothing for what is unreadable', () => {
  expect(formatDay('2024-01-01')).toBe('Jan 1, 2024');
  expect(formatTimeOfDay('00:15')).toBe('12:15 AM');
  expect([formatDay(null), formatDay('soon'), formatTimeOfDay('')]).toEqual(['', '', '']);
  expect(['1/2/2024', '2024'].map(stripYear)).toEqual(['1/2', '2024']);
});

test.each([
  [0, '0min'],
  [59.6, '1h, 0min'],
  [60, '1h, 0min'],
  [135, '2h, 15min'],
  [1505, '25h, 5min'],
  [-90, '-1h, 30min'],
  [null, ''],
])('writes %s minutes', (minutes, text) => {
  expect(formatHoursMinutes(minutes)).toBe(text);
});

test.each([
  [0, undefined, '0h:00m'],
  [150, undefined, '2h:30m'],
  [1505, undefined, '1d:1h:05m'],
  [-1.5, 'hours', '-1h:30m'],
  ['', undefined, ''],
] as const)('writes %s %s for a column', (value, unit, text) => {
  expect(formatMinutes(value, unit)).toBe(text);
});

test('tells how long ago', () => {
  const now = '2024-07-02T12:00:00Z';
  const times = ['2024-07-02T11:59:30Z', '2024-07-02T11:55:00Z', '2024-07-04T12:00:00Z'];

  expect(times.map((time) => formatRelative(time, now))).toEqual(['just now', '5 minutes ago', 'in 2 days']);
});
