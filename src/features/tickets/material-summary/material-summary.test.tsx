import { screen, waitFor } from '@testing-library/react';
import { startPiece } from '@testing/start-piece';
import { expect, test } from 'vitest';
import { MaterialSummary } from './material-summary';

test('the materials show although their total was refused, and come to the same', async () => {
  const { demo, show } = await startPiece();
  const totalLoads = async () => (await screen.findAllByText('Loads'))[0]?.nextElementSibling?.textContent;

  show(<MaterialSummary projectId="1" />);
  const loads = await totalLoads();
  expect(loads).toMatch(/^[1-9]/);

  demo.faults.add({ method: 'POST', path: '/v1/material-transaction-summaries', after: 1, status: 422 });
  show(<MaterialSummary key="again" projectId="1" />);
  await waitFor(() => expect(demo.requests.filter(({ method }) => method === 'POST')).toHaveLength(4));
  expect(await totalLoads()).toBe(loads);
});
