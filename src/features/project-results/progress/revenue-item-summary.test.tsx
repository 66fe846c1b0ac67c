import { screen, waitFor } from '@testing-library/react';
import { startPiece } from '@testing/start-piece';
import { expect, test } from 'vitest';
import { RevenueItemSummary } from './revenue-item-summary';

test("a project's items never stand for those of the project that is chosen next", async () => {
  const { demo, show } = await startPiece();
  const year = { startOn: '2026-01-01', endOn: '2026-12-31' };
  const view = show(<RevenueItemSummary projectIds={['1']} {...year} />);
  await screen.findByRole('table', { name: 'Revenue items' });

  const release = demo.faults.hold({ path: '/v1/project-revenue-items' });
  view.rerender(<RevenueItemSummary projectIds={['2']} {...year} />);
  expect(screen.queryByRole('table', { name: 'Revenue items' })).toBeNull();

  release();
  expect(await screen.findByRole('table', { name: 'Revenue items' })).toBeDefined();
});

test('what was done shows although the estimates cannot be loaded', async () => {
  const { demo, show, user } = await startPiece();
  demo.faults.add({ path: '/v1/project-estimate-sets', status: 500, times: 1 });
  show(<RevenueItemSummary projectIds={['1']} startOn="2026-01-01" endOn="2026-12-31" />);

  const revenue = (await screen.findByText('Est. Revenue', { selector: 'dt' })).nextSibling;
  await screen.findByText('The estimates could not be loaded');
  expect(revenue).not.toHaveTextContent('$');
  await user.click(screen.getByRole('button', { name: 'Try again' }));
  await waitFor(() => expect(revenue).toHaveTextContent('$'));
});
