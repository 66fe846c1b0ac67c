import type { DemoServer } from '@demo/server/demo-server';
import { screen, within } from '@testing-library/react';
import { startApp } from '@testing/start-app';
import { expect, test } from 'vitest';

const openMonitoring = (prepare?: (demo: DemoServer) => void) =>
  startApp({
    as: 'admin',
    at: '/browse/branches/1/monitor/material-transaction-monitoring',
    prepare(demo) {
      for (const event of demo.db.all('site-events')) event.set({ 'event-type': 'start_work' });
      prepare?.(demo);
    },
  });

const findTable = () => screen.findByRole('table', { name: 'Tickets and their site events' });

test('the site events of the tickets in view are asked for together, and show with them', async () => {
  const { demo } = await openMonitoring();

  const table = await findTable();
  expect((await within(table).findAllByText(/Start Work/)).length).toBeGreaterThan(10);

  const asked = demo.requests.filter(({ address }) => address.startsWith('/v1/site-events'));
  expect(asked.length).toBeLessThan(within(table).getAllByRole('row').length / 5);
});

test('site events that could not be loaded are no empty cells, and are asked for again', async () => {
  const { user } = await openMonitoring(({ faults }) =>
    faults.add({ path: '/v1/site-events', status: 500, detail: 'Out of order', times: 1 }),
  );

  const again = await screen.findByRole('button', { name: 'Try again' });
  const table = await findTable();
  expect(table.querySelector('[data-loading]')).toBeInTheDocument();

  await user.click(again);
  expect((await within(table).findAllByText(/Start Work/)).length).toBeGreaterThan(10);
  expect(table.querySelector('[data-loading]')).not.toBeInTheDocument();
});
