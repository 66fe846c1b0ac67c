import { IdleDetector } from '@platform/idle/idle-detector';
import { act, screen } from '@testing-library/react';
import { startApp } from '@testing/start-app';
import { expect, test } from 'vitest';

test('a date counts the trucks of the night before that start after midnight', async () => {
  const { app, demo } = await startApp({
    as: 'planner',
    at: '/browse/branches/1/outlook?plusDays=0',
    prepare({ db }) {
      const { calendar } = db;
      const [shift] = db
        .where('job-production-plans', { broker: 1, 'start-on': calendar.day(-1), status: 'complete' })
        .flatMap((plan) => plan.many('job-schedule-shifts'));

      for (const other of db.all('job-schedule-shifts')) other.set({ 'cancelled-at': calendar.now });
      shift?.set({ 'start-at': calendar.at(0, '00:30'), 'cancelled-at': null });
    },
  });

  const trucks = await screen.findByRole('row', { name: /^Wed, .* 0 1 1$/ });
  expect(trucks).toBeVisible();

  // The user leaves the page open, and the truck is cancelled meanwhile.
  for (const shift of demo.db.all('job-schedule-shifts')) shift.set({ 'cancelled-at': demo.db.calendar.now });
  act(() => void (app.use(IdleDetector).returnCount += 1));
  await screen.findByText('No trucks are planned');
});
