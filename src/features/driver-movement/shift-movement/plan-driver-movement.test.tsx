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
