import { spawn } from '@core/tasks/spawn';
import { addWorkingShift } from '@demo/domains/shifts/add-working-shift';
import { startSession } from '@testing/start-session';
import { expect, test } from 'vitest';
import { warningOfUnpaidWork } from './unpaid-work';

test('a driver who hauls without having checked in is named before the shift is cancelled', async () => {
  const { app, demo } = await startSession();
  const { shift } = addWorkingShift(demo.db, demo.db.calendar.now);
  const trip = demo.db.add('trips', { 'tender-job-schedule-shift': shift });
  demo.db.add('material-transactions', { trip, status: 'submitted' });

  const ids = shift.many('job-schedule-shift').map(({ id }) => id);
  expect(await spawn(app, () => warningOfUnpaidWork(app, ids))).toMatch(/^At work: Dale Kowalczyk\. /);
});
