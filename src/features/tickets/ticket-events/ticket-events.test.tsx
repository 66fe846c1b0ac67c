import { screen, within } from '@testing-library/react';
import { startApp } from '@testing/start-app';
import { expect, test } from 'vitest';

test('the site events of the tickets in view are asked for together, and show with them', async () => {
  const { demo } = await startApp({
    as: 'admin',
    at: '/browse/branches/1/monitor/material-transaction-monitoring',
    prepare: ({ db }) => {
      for (const event of db.all('site-events')) event.set({ 'event-type': 'start_work' });
    },
  });

  const table = await screen.findByRole('table', { name: 'Tickets and their site events' });
  expect((await within(table).findAllByText(/Start Work/)).length).toBeGreaterThan(10);

  const asked = demo.requests.filter(({ address }) => address.startsWith('/v1/site-events'));
  expect(asked.length).toBeLessThan(within(table).getAllByRole('row').length / 5);
});
