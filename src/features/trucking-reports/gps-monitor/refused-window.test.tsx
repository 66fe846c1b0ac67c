import { screen } from '@testing-library/react';
import { startApp } from '@testing/start-app';
import { expect, test } from 'vitest';

test('one refused window of the GPS monitor leaves out its own figures only', async () => {
  const { demo, visit } = await startApp({ at: '/monitor' });
  demo.faults.add({ path: '/v1/shift-summaries', status: 422, detail: 'Too many days', times: 1 });

  await visit('/monitor/admin/gps-monitor');
  await screen.findByText(/Too many days/);
  expect(screen.getByRole('table', { name: 'Tracked Hours by Branch' })).toBeVisible();
});
