import { screen } from '@testing-library/react';
import { startApp } from '@testing/start-app';
import { expect, test } from 'vitest';

test.each([
  ['window', '/v1/shift-summaries'],
  ['list of releases', '/v1/native-app-releases'],
])('one refused %s leaves out its own part of the GPS monitor only', async (_, path) => {
  const { demo, visit } = await startApp({ at: '/monitor' });
  demo.faults.add({ path, status: 422, detail: 'Too many days', times: 1 });

  await visit('/monitor/admin/gps-monitor');
  await screen.findByText(/Too many days/);
  expect(screen.getByRole('table', { name: 'Tracked Hours by Branch' })).toBeVisible();
});
