import { formatInZone } from '@lib/dates/format-in-zone';
import { CHICAGO } from '@testing/zones';
import { expect, test } from 'vitest';
import { periodsOnDay, timesOnDay } from './unavailability-days';

const ZONE = CHICAGO;
const at = (text: string | null) => (text ? new Date(`2030-05-${text}-05:00`) : null);

test.each([
  ['14T00:00', '15T23:59', [null, 'All day', 'All day', null]],
  ['14T08:00', '15T23:59', [null, 'From 8:00 AM', 'All day', null]],
  ['14T20:00', '14T22:00', [null, '8:00 PM - 10:00 PM', null, null]],
  ['15T00:00', null, [null, null, 'All day', 'All day']],
  [null, '14T13:00', ['All day', 'Until 1:00 PM', null, null]],
])('from %s to %s', (start, end, expected) => {
  const period = { startAt: at(start), endAt: at(end) };
  const days = ['13', '14', '15', '16'].map((day) => `2030-05-${day}`);

  expect(
    days.map((day) =>
      periodsOnDay([period], day, ZONE)[0] ? timesOnDay(period, day, ZONE, formatInZone) : null,
    ),
  ).toEqual(expected);
});
