import { startServices } from '@testing/start-services';
import { expect, test } from 'vitest';

test('a plan lists its truckers’ shifts in order, with their check-ins, and drops a cancelled truck', async () => {
  const { store, demo } = await startServices();
  const working = demo.db.all('tender-job-schedule-shifts').find((shift) => shift.one('ready-to-work'));
  const job = working?.one('job-schedule-shift.job');
  demo.db.add('job-schedule-shifts', { id: 9001, job });
  demo.db.add('job-schedule-shifts', { id: 9002, job, 'cancelled-at': demo.db.calendar.now });

  const [plan] = await store.query('material-site-monitoring.job-production-plan', {
    filter: { id: job?.one('job-production-plan')?.id },
    include: [
      'job-schedule-shifts',
      { 'tender-job-schedule-shifts': ['tender', 'ready-to-work', 'job-schedule-shift'] },
    ],
  });
  const shifts = plan?.brokerTenderJobScheduleShifts ?? [];
  const starts = shifts.map(({ startAt }) => Number(startAt));
  const undispatched = plan?.unDispatchedJobScheduleShifts.map(({ id }) => id);

  expect(shifts.find(({ id }) => id === working?.id)?.checkedInAt).toBeInstanceOf(Date);
  expect(shifts.length).toBeLessThan(plan?.tenderJobScheduleShifts.length ?? 0);
  expect(starts).toEqual(starts.toSorted((a, b) => a - b));
  expect(undispatched).toContain('9001');
  expect(undispatched).not.toContain('9002');

  const [accepted] = plan?.acceptedBrokerTenderJobScheduleShifts ?? [];
  demo.db.get('tender-job-schedule-shifts', accepted?.id ?? '').set({ 'cancelled-at': demo.db.calendar.now });
  await accepted?.reload();
  expect(plan?.acceptedBrokerTenderJobScheduleShifts).not.toContain(accepted);
});
