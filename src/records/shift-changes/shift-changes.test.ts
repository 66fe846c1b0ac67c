import { addHours } from '@lib/dates/instant';
import { startServices } from '@testing/start-services';
import { expect, test, vi } from 'vitest';
import { isWorthRescheduling } from '../shifts/is-worth-rescheduling';
import { arrivalEstimateOf } from './arrival-estimate-of';
import { PostAssignmentDriverActionsPoller } from './post-assignment-driver-actions-poller';

const at = (time: string) => new Date(`2025-06-11T${time}-05:00`);

test.each([
  ['07:00', false],
  ['06:30', true],
  ['08:00', true],
  ['08:01', false],
])('moving a 7:00 shift with a window from 6:30 to 8:00 to %s is worth saving: %s', (time, expected) => {
  const shift = { startAt: at('07:00'), startAtMin: at('06:30'), startAtMax: at('08:00') };

  expect(isWorthRescheduling(shift, at(time))).toBe(expected);
});

test.each([
  [{ unsure: false }, false],
  [{ unsure: true }, true],
  [{ expectedAt: at('07:10') }, true],
])('an arrival estimate of %j is valid: %s', async (values, expected) => {
  const { store } = await startServices();
  const tenderJobScheduleShift = store.create('tender-job-schedule-shift');

  expect(
    store.create('expected-time-of-arrival', { tenderJobScheduleShift, ...values }).validations.isValid,
  ).toBe(expected);
});

test('whoever is late today is not expected late tomorrow, if the shift was put off until then', () => {
  const estimate = { createdAt: at('06:00'), expectedAt: at('08:30') };
  const estimateFor = (startAt: Date) =>
    arrivalEstimateOf({
      startAt,
      sellerOperationsContactAssignedAt: null,
      expectedTimeOfArrivals: [estimate],
    });

  expect(estimateFor(at('07:00'))).toBe(estimate);
  expect(estimateFor(addHours(at('07:00'), 24))).toBeUndefined();
});

test('a shift that is added while acknowledgements are loading is asked for next time', async () => {
  const { app, demo } = await startServices();
  const poller = app.use(PostAssignmentDriverActionsPoller);
  const askedIds = () => demo.requests.flatMap(({ address }) => /shift\]=([\d,]+)/.exec(address)?.[1] ?? []);
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });

  const release = demo.faults.hold({ path: '/v1/driver-assignment-acknowledgements' });
  poller.addTenderJobScheduleShiftIdsToFetchAcknowledgement(['1', '2', '1']);
  const first = poller.fetchAcknowledgementsTask.perform();
  await vi.advanceTimersByTimeAsync(2000);
  poller.addTenderJobScheduleShiftIdsToFetchAcknowledgement(['3']);
  release();
  await first;

  const second = poller.fetchAcknowledgementsTask.perform();
  await vi.advanceTimersByTimeAsync(2000);
  await second;
  await poller.fetchAcknowledgementsTask.perform();

  expect(askedIds()).toEqual(['1,2', '3']);
});
