import { screen } from '@testing-library/react';
import { startPiece } from '@testing/start-piece';
import { expect, test } from 'vitest';
import { PlanFinancials } from './plan-financials';

test('a rebuild asks for each item in turn, and then shows the costs again, also when refused', async () => {
  const { demo, store, show, user, answered } = await startPiece();
  const row = demo.db.all('project-phase-cost-item-actuals')[0]?.one('job-production-plan');
  const items = row?.many('job-production-plan-project-phase-revenue-items') ?? [];
  const costs = () => screen.getAllByRole('table').map((table) => table.textContent);

  const plan = await store.find('job-production-plan', row?.id ?? '');
  show(<PlanFinancials plan={plan} view="actuals" onSelectView={() => {}} />);
  const button = await screen.findByRole('button', { name: 'Force Rebuild Actuals' });
  const before = costs();

  await user.click(button);
  await answered();

  expect(demo.requests.filter(({ method }) => method === 'PATCH')).toHaveLength(items.length);
  await expect.poll(costs).toEqual(before);

  demo.faults.add({ method: 'PATCH', status: 422, detail: 'The books are closed' });
  await user.click(await screen.findByRole('button', { name: 'Force Rebuild Actuals' }));

  await screen.findByText('The books are closed');
  await expect.poll(costs).toEqual(before);
});
