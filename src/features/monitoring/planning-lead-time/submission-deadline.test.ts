import { CHICAGO } from '@testing/zones';
import { expect, test } from 'vitest';
import { isSubmittedLate } from './submission-deadline';

test.each([
  ['2030-05-14T20:00Z', 15, false],
  ['2030-05-14T20:01Z', 15, true],
  ['2030-05-14T20:01Z', 16, false],
  ['2030-05-15T04:30Z', 17, true],
])('a plan for 1 am in Chicago submitted at %s, due by %i, is late: %s', (submitted, hour, isLate) => {
  const plan = { submittedAt: new Date(submitted), startAtEffective: new Date('2030-05-15T06:00Z') };

  expect(isSubmittedLate(plan, CHICAGO, hour)).toBe(isLate);
});
