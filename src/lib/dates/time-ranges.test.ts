import { overlapMinutes } from '@spare/dates/time-ranges';
import { alignToTimes, evenOutDates } from '@spare/dates/time-series';
import { CHICAGO, DENVER } from '@testing/zones';
import { describe, expect, test } from 'vitest';
import { compareDates, pickByDate, sortByDate } from './compare-dates';
import { formatInZone } from './format-in-zone';
import { addMinutes } from './instant';
import { instantAt } from './time-of-day';
import {
  amidWork,
  endAfterMove,
  isWholeDayRange,
  normalizeEndAt,
  onDayOfWork,
  onItsDay,
} from './time-ranges';

const at = (minutes: number) => addMinutes('2024-03-10T06:00:00Z', minutes);

test.each([
  [480, 480],
  [1440, 1440],
  [1500, 60],
  [-30, 1410],
  [-1440, 0],
  [-1500, 1380],
  [-4400, 1360],
])('an end %i minutes after the start lands %i minutes after it', (typed, normalized) => {
  expect(normalizeEndAt(at(0), at(typed), 'utc')).toEqual(at(normalized));
});

test('an end keeps the minute that was typed, whatever the seconds of the start', () => {
  expect(normalizeEndAt(at(0.3), at(1500), 'utc')).toEqual(at(60));
});

test.each([
  ['2026-10-31 20:00', '2026-10-31 04:00', '2026-11-01 04:00'],
  ['2026-10-31 20:00', '2026-11-02 04:00', '2026-11-01 04:00'],
  ['2026-11-01 00:00', '2026-11-01 23:30', '2026-11-01 23:30'],
  ['2026-03-07 20:00', '2026-03-07 04:00', '2026-03-08 04:00'],
  ['2026-03-08 04:00', '2026-03-07 02:00', '2026-03-09 02:00'],
])('from %s, an end typed as %s falls on %s where the clocks change that night', (start, typed, end) => {
  const zone = CHICAGO;
  const read = (text: string) => instantAt(text.slice(0, 10), text.slice(11), zone);

  expect(normalizeEndAt(read(start), read(typed), zone)).toEqual(read(end));
});

test.each([
  ['to the day before', 0, 480, -1440, -960],
  ['past the end', 0, 480, 720, 1920],
  ['under an end of another day', 0, 2000, -1440, 2000],
  ['from nowhere', null, 2000, 0, 560],
])('a start that moves %s', (_, start, end, newStart, newEnd) => {
  const range = { startAt: start === null ? null : at(start), endAt: at(end) };

  expect(endAfterMove(range, at(newStart), 'utc')).toEqual(at(newEnd));
});

describe('a typed time falls on the day of its work, or in the night beside it', () => {
  const read = (text: string, zone = CHICAGO) => instantAt(text.slice(0, 10), text.slice(11), zone);
  const dayAndTime = (at: Date, zone = CHICAGO) => formatInZone(at, 'YYYY-MM-DD HH:mm', zone);

  // Monday is June 8. The clocks change on the Sundays March 8 and November 1.
  test.each([
    ['a truck of a plan at 2 PM', '2026-06-08 14:00', '07:00', '2026-06-08 07:00'],
    ['a truck of a plan at 7 PM, called after midnight', '2026-06-08 19:00', '02:30', '2026-06-09 02:30'],
    ['a truck of a plan at 4 AM, called the evening before', '2026-06-08 04:00', '22:00', '2026-06-07 22:00'],
    ['a plan at 5 AM that is put off to the night', '2026-06-08 05:00', '22:00', '2026-06-08 22:00'],
    ['a truck of a plan at midnight', '2026-06-08 00:00', '23:30', '2026-06-07 23:30'],
    ['a truck of a plan at 2 PM, switched to AM', '2026-06-08 14:00', '02:00', '2026-06-08 02:00'],
    ['a truck of a plan at 7 AM, switched to PM', '2026-06-08 07:00', '19:00', '2026-06-08 19:00'],
    ['a night crew on a plan at 6 AM', '2026-06-08 06:00', '21:00', '2026-06-08 21:00'],
    ['a crew of a plan at 3 PM', '2026-06-08 15:00', '06:00', '2026-06-08 06:00'],
    ['a crew of a plan at 9 PM', '2026-06-08 21:00', '01:00', '2026-06-09 01:00'],
    ['a time card of a shift at 8 PM, begun late', '2026-06-08 20:00', '02:30', '2026-06-09 02:30'],
    ['the night in which an hour is skipped', '2026-03-07 20:00', '03:30', '2026-03-08 03:30'],
    ['the evening after it', '2026-03-08 20:00', '02:30', '2026-03-09 02:30'],
    ['the evening before, seen from that night', '2026-03-08 03:30', '22:00', '2026-03-07 22:00'],
    ['the night in which an hour is repeated', '2026-10-31 20:00', '01:30', '2026-11-01 01:30'],
    ['the evening before, seen from that night', '2026-11-01 04:00', '21:00', '2026-10-31 21:00'],
  ])('%s (%s), typed %s: %s', (_, near, typed, expected) => {
    const at = onItsDay(read(`2000-07-01 ${typed}`), { near: read(near) }, CHICAGO);

    expect(dayAndTime(at)).toBe(expected);
    expect(onItsDay(at, { near: read(near) }, CHICAGO)).toEqual(at);
  });

  test.each([
    ['in the morning after', '2026-06-08 06:30', '2026-06-09 10:00', '09:30', '2026-06-08 09:30'],
    ['in the evening', '2026-06-08 06:30', '2026-06-09 10:00', '21:00', '2026-06-08 21:00'],
    ['of a late shift', '2026-06-08 15:00', '2026-06-09 08:30', '17:30', '2026-06-08 17:30'],
    ['of a night', '2026-06-08 20:00', '2026-06-10 08:00', '01:15', '2026-06-09 01:15'],
    ['of the same day', '2026-06-08 07:00', '2026-06-08 17:00', '07:15', '2026-06-08 07:15'],
    ['before midnight', '2026-06-08 20:00', '2026-06-09 00:25', '23:50', '2026-06-08 23:50'],
    ['of a plan to come', '2026-06-10 07:00', '2026-06-08 10:00', '09:30', '2026-06-10 09:30'],
    ['of no known work', null, '2026-06-09 08:00', '20:00', '2026-06-08 20:00'],
    ['of no known work, just now', null, '2026-06-09 08:00', '07:45', '2026-06-09 07:45'],
  ])('an incident or a ticket %s (%s), written up at %s, typed %s: %s', (_, start, now, typed, expected) => {
    const near = amidWork(start ? read(start, DENVER) : null, read(now, DENVER), DENVER);

    expect(dayAndTime(onItsDay(read(`2000-07-01 ${typed}`, DENVER), { near }, DENVER), DENVER)).toBe(
      expected,
    );
  });

  test.each([
    ['2026-06-08 20:00', '04:00', '2026-06-09 04:00'],
    ['2026-06-09 07:00', '23:30', '2026-06-09 23:30'],
    ['2026-10-31 20:00', '06:00', '2026-11-01 06:00'],
  ])('an end that follows %s, typed %s: %s', (start, typed, expected) => {
    const at = onItsDay(read(`2000-07-01 ${typed}`), { startAt: read(start) }, CHICAGO);

    expect(dayAndTime(at)).toBe(expected);
  });

  test('at 12:40 AM, a stop that was entered for 11:30 PM can be corrected to 12:15 AM of the same night', () => {
    const near = amidWork(null, read('2026-06-10 00:40'), CHICAGO, read('2026-06-09 23:30'));

    expect(dayAndTime(onItsDay(read('2000-07-01 00:15'), { near }, CHICAGO))).toBe('2026-06-10 00:15');
  });
});

test.each([
  ['before it begins', '2026-06-08 06:10', '2026-06-08 06:10'],
  ['in the night after', '2026-06-09 01:30', '2026-06-09 01:30'],
  ['two days later', '2026-06-10 09:15', '2026-06-08 09:15'],
])('what is reported %s falls on the day of work from Monday, 7 AM', (_, now, expected) => {
  const read = (text: string) => instantAt(text.slice(0, 10), text.slice(11), DENVER);

  expect(onDayOfWork(read(now), read('2026-06-08 07:00'), DENVER)).toEqual(read(expected));
});

test.each([
  ['2024-03-10 00:00', '2024-03-10 23:59', true],
  ['2024-03-10 08:00', '2024-03-10 23:59', false],
  ['2024-03-09 08:00', '2024-03-10 17:00', false],
  ['2024-03-09 08:00', '2024-03-11 08:00', true],
])('%s to %s covers the day of a clock change whole: %s', (start, end, isWhole) => {
  const zone = DENVER;
  const read = (text: string) => instantAt(text.slice(0, 10), text.slice(11), zone);

  expect(isWholeDayRange(read(start), read(end), '2024-03-10', zone)).toBe(isWhole);
});

test.each([
  [0, 60, 30, 90, 30],
  [0, 60, -30, 0, null],
  [0, null, 30, 90, null],
  [null, 60, 0, 90, 40],
  [0, 60, 10, null, 50],
  [30, 60, 10, null, null],
])('at minute 20, %s to %s and %s to %s overlap by %s', (aStart, aEnd, bStart, bEnd, minutes) => {
  const range = (start: number | null, end: number | null) => ({
    startAt: start === null ? null : at(start),
    endAt: end === null ? null : at(end),
  });

  expect(overlapMinutes(range(aStart, aEnd), range(bStart, bEnd), at(20))).toBe(minutes);
});

test('fills gaps from the preceding real date', () => {
  expect(evenOutDates([0, 3, 15, 20].map(at), 5)).toEqual([0, 3, 8, 13, 15, 20].map(at));
});

test('aligns the last record of each minute, until one matches no time', () => {
  const records = [0, 0.5, 2, 3, 4].map((minutes) => ({ minutes, at: at(minutes) }));
  const slots = alignToTimes(records, [0, 1, 2, 4].map(at), 'at');

  expect(slots.map((record) => record?.minutes)).toEqual([0.5, undefined, 2, undefined]);
});

test('orders by instant, whatever the offset', () => {
  const [early, late, tied] = [
    { at: '2024-01-01T09:00+02:00' },
    { at: '2024-01-01T08:00Z' },
    { at: '2024-01-01T07:00Z' },
  ];

  expect(sortByDate([late, early], 'at')).toEqual([early, late]);
  expect(pickByDate([early, late, tied], 'at', 'earliest')).toBe(tied);
  expect(pickByDate([early, late, tied], 'at', 'latest')).toBe(late);
  expect(compareDates(early.at, tied.at)).toBe(1);
});
