import { addWorkingShift } from '@demo/domains/shifts/add-working-shift';
import { livePlanOf } from '@demo/domains/truck-movements/live-plan';
import { screen } from '@testing-library/react';
import { startPiece } from '@testing/start-piece';
import { expect, test } from 'vitest';
import { PlanDriverMovement } from './plan-driver-movement';

test('drivers who do not load are not taken for missing ones', async () => {
  const { demo, store, show, user } = await startPiece({ as: 'planner' });
  const plan = await store.find('job-production-plan', livePlanOf(demo.db).id);
  demo.faults.add({ path: 'tender-job-schedule-shifts', status: 422, detail: 'Busy', times: 1 });

  show(<PlanDriverMovement plan={plan} />);
  await screen.findByText('Busy');
  expect(screen.queryByText('No driver has been assigned yet')).toBeNull();

  await user.click(screen.getByRole('button', { name: 'Try again' }));
  await screen.findByRole('combobox', { name: 'Driver' });
});

test('the driver of a shift that was returned is not offered as a driver of its next trucker', async () => {
  const { demo, store, show, user } = await startPiece({ as: 'planner' });
  const { db } = demo;
  const { plan, shift } = addWorkingShift(db, db.calendar.at(0, '07:00'));
  const offer = { job: plan.one('zombie-job'), buyer: 'Broker|1', seller: 'Trucker|2', status: 'accepted' };
  const next = db.get('users', 49);
  shift.one('tender')?.set({ status: 'returned' });
  db.add('tender-job-schedule-shifts', {
    tender: db.add('broker-tenders', offer),
    'job-schedule-shift': shift.one('job-schedule-shift'),
    'seller-operations-contact': next,
  });

  show(<PlanDriverMovement plan={await store.find('job-production-plan', plan.id)} />);
  await user.click(await screen.findByRole('combobox', { name: 'Driver' }));
  const options = await screen.findAllByRole('option');
  expect(options.map(({ textContent }) => textContent)).toEqual([
    `${next.text('name')}${db.get('truckers', 2).text('company-name')}`,
  ]);
});
