import type { Row } from '@demo/database/row';
import { formatQuantity } from '@lib/numbers/format-quantity';
import { parseNumber } from '@lib/numbers/parse-number';
import { sumBy } from '@lib/numbers/statistics';
import { screen, waitFor, within } from '@testing-library/react';
import { startPiece } from '@testing/start-piece';
import { expect, test } from 'vitest';
import { PlanFinancials } from './plan-financials';

test('a cost unfolds into what was recorded, beside the bid or the forecast', async () => {
  const { demo, store, show, user } = await startPiece();
  const { db } = demo;
  const actual = db.all('project-phase-revenue-item-actuals')[0] as Row;
  const cost = actual
    .many('project-phase-cost-item-actuals')
    .find(
      (each) =>
        each.one('project-phase-cost-item.project-resource-classification')?.text('name') === 'Trucking',
    );
  cost?.set({ quantity: 10, 'price-per-unit-explicit': 123.4 });

  const ofItem = { 'project-phase-revenue-item': actual.one('project-phase-revenue-item') };
  db.add('project-phase-revenue-item-actuals', {
    ...ofItem,
    'job-production-plan': actual.one('job-production-plan'),
    'job-production-plan-project-phase-revenue-item': actual.one(
      'job-production-plan-project-phase-revenue-item',
    ),
    quantity: 0.25,
  });
  db.add('project-phase-revenue-item-actuals', { ...ofItem, 'job-production-plan': 1, quantity: 5 });
  const allDays = sumBy(db.where('project-phase-revenue-item-actuals', ofItem), (row) =>
    row.number('quantity'),
  );

  const plan = await store.find('job-production-plan', actual.one('job-production-plan')?.id ?? '');
  show(<PlanFinancials plan={plan} view="actuals" onSelectView={() => {}} />);
  const table = (name: string) => screen.getByRole('table', { name });

  await screen.findByText(new RegExp(`^${formatQuantity(allDays)} .* estimated$`));
  expect(within(table('Recorded production')).getByText('0.25')).toBeDefined();

  await user.click(screen.getAllByRole('button', { name: 'Details of Trucking' })[0] as HTMLElement);
  expect(within(table('Recorded costs')).getByText('$1,234.00')).toBeDefined();

  const byTheBid = table('Quantities and prices').textContent;
  await user.click(screen.getByRole('switch', { name: /forecast/ }));
  expect(table('Quantities and prices').textContent).not.toBe(byTheBid);
});

test('a rebuild asks for each item in turn, and then shows the costs again, also when refused', async () => {
  const { demo, store, show, user, networkIdle } = await startPiece();
  const row = demo.db.all('project-phase-cost-item-actuals')[0]?.one('job-production-plan');
  const items = row?.many('job-production-plan-project-phase-revenue-items') ?? [];
  const costs = () => screen.getAllByRole('table').map((table) => table.textContent);

  const plan = await store.find('job-production-plan', row?.id ?? '');
  show(<PlanFinancials plan={plan} view="actuals" onSelectView={() => {}} />);
  const button = await screen.findByRole('button', { name: 'Force Rebuild Actuals' });
  const before = costs();

  await user.click(button);
  await networkIdle();

  expect(demo.requests.filter(({ method }) => method === 'PATCH')).toHaveLength(items.length);
  await expect.poll(costs).toEqual(before);

  demo.faults.add({ method: 'PATCH', status: 422, detail: 'The books are closed' });
  await user.click(await screen.findByRole('button', { name: 'Force Rebuild Actuals' }));

  await screen.findByText('The books are closed');
  await expect.poll(costs).toEqual(before);
});

test('actuals that a rebuild has made are edited, not entered again', async () => {
  const { demo, store, show, user } = await startPiece();
  const row = demo.db.all('project-phase-cost-item-actuals')[0]?.one('job-production-plan') as Row;
  for (const actual of demo.db.where('project-phase-revenue-item-actuals', { 'job-production-plan': row }))
    actual.remove();
  // A load that went back was not produced.
  row.one('material-transactions')?.set({ status: 'rejected' });

  const plan = await store.find('job-production-plan', row.id);
  show(<PlanFinancials plan={plan} view="actuals" onSelectView={() => {}} />);
  const enter = async () => {
    await user.click((await screen.findAllByRole('button', { name: 'Enter Actuals' }))[0] as HTMLElement);
    return screen.findByRole<HTMLInputElement>('textbox', { name: 'Quantity produced' });
  };
  expect((await enter()).value).toBe('');

  await user.click(screen.getByRole('button', { name: 'Force Rebuild Actuals' }));
  await waitFor(() => expect(screen.queryByRole('textbox', { name: 'Quantity produced' })).toBeNull());
  expect(parseNumber((await enter()).value)).toBe(plan.tons);
});

test('production that a colleague has deleted does not count, also if another page had loaded it', async () => {
  const { demo, store, show } = await startPiece();
  const { db } = demo;
  const kept = db.all('project-phase-revenue-item-actuals')[0] as Row;
  const extra = db.add('project-phase-revenue-item-actuals', {
    'project-phase-revenue-item': kept.one('project-phase-revenue-item'),
    'job-production-plan': kept.one('job-production-plan'),
    'job-production-plan-project-phase-revenue-item': kept.one(
      'job-production-plan-project-phase-revenue-item',
    ),
    quantity: 0.25,
  });
  const plan = await store.find('job-production-plan', kept.one('job-production-plan')?.id ?? '');
  await store.find('project-phase-revenue-item', kept.one('project-phase-revenue-item')?.id ?? '', {
    include: 'project-phase-revenue-item-actuals',
  });
  extra.remove();

  show(<PlanFinancials plan={plan} view="actuals" onSelectView={() => {}} />);

  await screen.findByRole('button', { name: 'Force Rebuild Actuals' });
  expect(screen.queryByRole('table', { name: 'Recorded production' })).toBeNull();
});
