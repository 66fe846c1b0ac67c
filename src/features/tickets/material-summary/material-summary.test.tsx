import { LocalSettings } from '@platform/storage/local-settings';
import { screen, waitFor, within } from '@testing-library/react';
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

test('the plans and customers of a material have invented names while private information is hidden', async () => {
  const { demo, show, user } = await startPiece({
    provide: (app) => app.use(LocalSettings).setSetting(null, 'isHidingPrivateInformation', true),
  });
  show(<MaterialSummary projectId="1" />);

  const [unfold] = within(await screen.findByRole('table', { name: 'Materials' })).getAllByRole('button', {
    expanded: false,
  });
  if (unfold) await user.click(unfold);
  const days = await screen.findByRole('table', { name: 'By plan and day' });
  for (const row of demo.db.all('customers')) expect(days).not.toHaveTextContent(row.text('company-name'));
});
