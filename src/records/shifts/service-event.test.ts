import { startServices } from '@testing/start-services';
import { CHICAGO } from '@testing/zones';
import { expect, test } from 'vitest';

const at = (time: string) => new Date(`2025-06-11T${time}-05:00`);

async function checkIn(values: { occurredAt?: Date; milesToStartSite?: number; occurredLatitude?: string }) {
  const { store } = await startServices();
  const startSite = store.create('job-site', { addressLatitude: '41.9', addressLongitude: '-88.3' });
  const tenderJobScheduleShift = store.create('tender-job-schedule-shift', {
    startAt: at('07:00'),
    timeZoneId: CHICAGO,
    jobScheduleShift: store.create('job-schedule-shift', { startSite }),
  });

  return store.create('service-event', {
    kind: 'ready_to_work',
    tenderJobScheduleShift,
    occurredLongitude: '-88.3',
    ...values,
  });
}

test.each([
  [{ milesToStartSite: 0.4 }, true],
  [{ milesToStartSite: 1 }, true],
  [{ milesToStartSite: 3.2 }, false],
  [{ milesToStartSite: 0 }, null],
  [{ milesToStartSite: 0, occurredLatitude: '41.91' }, true],
  [{ occurredLatitude: '42' }, false],
])('a check-in with %j is nearby: %s', async (values, expected) => {
  expect((await checkIn(values)).isNearby).toBe(expected);
});

test.each([
  ['04:59', true, ['Checkin cannot be earlier than 2 hours from the shift start']],
  ['05:00', true, []],
  ['07:00:59', true, []],
  ['07:01', false, []],
  ['21:30', false, []],
])('a check-in at %s for 7:00 is on time: %s', async (time, isOnTime, messages) => {
  const event = await checkIn({ occurredAt: at(time) });

  expect(event.occurredOn).toBe('2025-06-11');
  expect([event.isOnTime, event.validations.messages]).toEqual([isOnTime, messages]);
});
