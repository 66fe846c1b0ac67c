import { CHICAGO } from '@testing/zones';
import { expect, test } from 'vitest';
import { missesDeadline } from './submission-deadline';

const START = new Date('2030-05-15T06:00Z');

test.each([
  ['2030-05-14T20:00Z', 15, false],
  ['2030-05-14T20:01Z', 15, true],
  ['2030-05-14T20:01Z', 16, false],
  ['2030-05-15T04:30Z', 17, true],
])('a plan for 1 am in Chicago submitted at %s, due by %i, is late: %s', (submitted, hour, isLate) => {
  const plan = { status: 'submitted', submittedAt: new Date(submitted), startAtEffective: START };

  expect(missesDeadline(plan, { zone: CHICAGO, maxHour: hour, now: START })).toBe(isLate);
});

test.each([
  ['editing', undefined, '2030-05-14T19:00Z', false],
  ['editing', undefined, '2030-05-14T21:00Z', true],
  ['editing', '2030-05-14T18:00Z', '2030-05-14T21:00Z', true],
  ['approved', undefined, '2030-05-14T21:00Z', false],
])('a plan with the status %s, last submitted at %s, is late at %s: %s', (status, submitted, now, isLate) => {
  const plan = { status, submittedAt: submitted ? new Date(submitted) : null, startAtEffective: START };

  expect(missesDeadline(plan, { zone: CHICAGO, maxHour: 15, now: new Date(now) })).toBe(isLate);
});
