import { screen, waitFor, within } from '@testing-library/react';
import { startApp } from '@testing/start-app';
import { expect, test } from 'vitest';

test('choosing the chosen driver again clears the choice', async () => {
  const { user, router } = await startApp({
    as: 'trucker',
    at: '/browse/branches/1/truckers/1/monitor/driver-selection-report',
  });
  const driver = await screen.findByRole('button', { name: 'Elena Ferrell' });

  await user.click(driver);
  await screen.findByRole('table', { name: 'Days of Elena Ferrell' });
  expect(router.current?.query.selectedDriverId).toBeTruthy();

  await user.click(screen.getByRole('button', { name: 'Elena Ferrell' }));
  await waitFor(() => expect(screen.queryByRole('table', { name: 'Days of Elena Ferrell' })).toBeNull());
  expect(router.current?.query.selectedDriverId).toBeUndefined();
});

test("a driver's days never stand under another driver's name", async () => {
  const { user, demo } = await startApp({
    as: 'trucker',
    at: '/browse/branches/1/truckers/1/monitor/driver-selection-report',
  });
  const drivers = within(await screen.findByRole('table', { name: 'Drivers' }));
  const [first, second] = drivers.getAllByRole('button', { pressed: false });
  if (!first || !second) throw new Error('Too few drivers');

  await user.click(first);
  await screen.findByRole('table', { name: /^Days of/ });
  demo.faults.add({ method: 'POST', path: '/v1/shift-summaries', status: 422, detail: 'Not now', times: 1 });
  await user.click(second);

  await screen.findByText('Not now');
  expect(screen.queryByRole('table', { name: /^Days of/ })).toBeNull();
});
