import { screen, within } from '@testing-library/react';
import { startApp } from '@testing/start-app';
import { expect, test } from 'vitest';

test('the hours of a day follow one another, although the server sends them as text', async () => {
  await startApp({
    as: 'planner',
    at: '/browse/branches/1/monitor/material-volume',
    prepare: ({ faults }) =>
      faults.add({
        method: 'POST',
        path: '/v1/material-transaction-summaries',
        body: JSON.stringify({
          data: {
            type: 'material-transaction-summaries',
            id: '901',
            attributes: {
              headers: ['hour', 'tons_sum'],
              values: [
                ['10', 5],
                ['13', 2],
                ['7', 3],
              ],
            },
          },
        }),
      }),
  });

  const chart = within(await screen.findByRole('figure', { name: 'Tons by Hour' }));
  const hours = await chart.findAllByText(/[AP]M$/);
  expect(hours.map(({ textContent }) => textContent)).toEqual(['7 AM', '10 AM', '1 PM']);
});
