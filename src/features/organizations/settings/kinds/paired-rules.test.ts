import { expect, test } from 'vitest';
import { audit, daysThreshold, expectingWithDate, gpsFrequency, notifyWithHours } from './paired-rules';

test('a threshold is edited in days from two up, and stays stored while switched off', () => {
  expect(daysThreshold.entriesOf(172_800)).toEqual({ days: 2 });
  expect(daysThreshold.storedOf({ days: 3 })).toBe(259_200);
  expect(daysThreshold.storedWhenOff({ days: 3 })).toBeUndefined();
  expect([null, 1, 2.5, 2].map((days) => !daysThreshold.problemOf?.({ days }))).toEqual([
    false,
    false,
    false,
    true,
  ]);
});

test.each([
  [{ hours: 1, minutes: 30 }, 5400, true],
  [{ hours: 0, minutes: 10 }, 600, true],
  [{ hours: 0, minutes: 5 }, 300, false],
  [{ hours: 0, minutes: 0 }, null, true],
])('a GPS frequency of %o is %o seconds', (entries, seconds, isValid) => {
  expect(gpsFrequency.storedOf(entries)).toBe(seconds);
  expect(gpsFrequency.entriesOf(seconds)).toEqual(entries);
  expect(!gpsFrequency.problemOf?.(entries)).toBe(isValid);
});

test('a lead time offers two hours at first and keeps fractions', () => {
  expect([null, 5400].map(notifyWithHours.entriesOf)).toEqual([{ hours: 2 }, { hours: 1.5 }]);
  expect(notifyWithHours.storedWhenOff({ hours: 2 })).toBeNull();
});

test('switching off forgets an expected date, but not the start of auditing', () => {
  const entries = { date: '2024-01-31' };

  expect(expectingWithDate.storedWhenOff(entries)).toBeNull();
  expect(audit.storedWhenOff(entries)).toBe('2024-01-31');
});
