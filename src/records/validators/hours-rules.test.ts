import { CHICAGO } from '@testing/zones';
import { expect, test } from 'vitest';
import { checkTimeOff, timesProblem } from './hours-rules';

const at = (time: string) => new Date(`2026-06-10T${time}:00Z`);

test.each([
  ['12:01', null, 'Start At cannot be in the future - Wednesday, June 10, 2026 7:01 AM'],
  ['08:00', '12:09', undefined],
  ['08:00', '12:11', 'End At cannot be in the future - Wednesday, June 10, 2026 7:11 AM'],
  [
    '09:00',
    '08:00',
    'Start At cannot be after End At - Wednesday, June 10, 2026 4:00 AM , Wednesday, June 10, 2026 3:00 AM',
  ],
  ['08:00', '08:00', 'End At cannot be the same as Start At - Wednesday, June 10, 2026 3:00 AM'],
])('at noon, the times %s to %s', (start, end, problem) => {
  expect(timesProblem({ startAt: at(start), endAt: end ? at(end) : null }, at('12:00'), CHICAGO)).toBe(
    problem,
  );
});

test.each([
  [-10, false],
  [null, true],
  [240, true],
  [241, false],
])('%s minutes of down time fit into four hours: %s', (minutes, fits) => {
  expect(checkTimeOff(minutes, { startAt: at('08:00'), endAt: at('12:00') }) === true).toBe(fits);
});
