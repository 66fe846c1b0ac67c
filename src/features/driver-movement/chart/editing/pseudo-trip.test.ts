import { formatInZone } from '@lib/dates/format-in-zone';
import { startServices } from '@testing/start-services';
import { CHICAGO } from '@testing/zones';
import { expect, test } from 'vitest';
import { PseudoTrip } from './pseudo-trip';

test.each([
  ['originAt', '23:40', '2026-06-08 23:40'],
  ['originAt', '00:05', '2026-06-09 00:05'],
  ['destinationAt', '23:58', '2026-06-08 23:58'],
  ['destinationAt', '00:20', '2026-06-09 00:20'],
] as const)('the %s of a trip around midnight, typed %s, is %s', async (end, typed, expected) => {
  const { store } = await startServices();
  const record = store.create('trip', {
    originAt: new Date('2026-06-08T23:50-05:00'),
    destinationAt: new Date('2026-06-09T00:10-05:00'),
  });
  const trip = new PseudoTrip(record, { trips: [], timeZoneId: CHICAGO, afterSave: () => {} });

  trip.typeTime(end, typed);
  expect(formatInZone(trip.timeOf(end), 'YYYY-MM-DD HH:mm', CHICAGO)).toBe(expected);
});
