import { screen, waitFor } from '@testing-library/react';
import { pickOption } from '@testing/pick-option';
import { startPiece } from '@testing/start-piece';
import { expect, test, vi } from 'vitest';
import { RevenueItemsCard } from './revenue-items-card';
import { RevenueItemsDialog } from './revenue-items-dialog';

test('a quantity that is emptied stays as it was, and not at its last digit', async () => {
  const { show, user, store, demo } = await startPiece();
  const [row] = demo.db.where('job-production-plans', { customer: 1 });
  const plan = await store.find('job-production-plan', row?.id ?? '');
  const item = await store.find('project-phase-revenue-item', '1', {
    include: 'project-phase,project-revenue-item',
  });
  const planned = store.create('job-production-plan-project-phase-revenue-item', {
    projectPhaseRevenueItemId: item.id,
    quantity: 500,
  });
  show(<RevenueItemsDialog plan={plan} planItems={[planned]} onClose={vi.fn()} />);

  const input = screen.getByRole('textbox', { name: /^Quantity of/ });
  await user.type(input, '{Backspace}{Backspace}{Backspace}');
  await user.tab();
  expect(input).toHaveValue('500');

  await user.type(input, '{Backspace}{Backspace}{Backspace}72');
  await user.tab();
  expect(input).toHaveValue('72');
});

test('a quantity that a colleague changes while the dialog is open is not put back', async () => {
  const { show, user, store, demo } = await startPiece();
  const [row] = demo.db.where('job-production-plans', { customer: 1 });
  const planned = demo.db.add('job-production-plan-project-phase-revenue-items', {
    'job-production-plan': row,
    'project-phase-revenue-item': 1,
    quantity: 500,
  });
  const plan = await store.find('job-production-plan', row?.id ?? '');
  const item = await store.find('job-production-plan-project-phase-revenue-item', planned.id, {
    include: 'project-phase-revenue-item.project-phase,project-phase-revenue-item.project-revenue-item',
  });
  const afterSave = vi.fn();
  show(<RevenueItemsDialog plan={plan} planItems={[item]} onClose={afterSave} />);

  // A colleague saves another quantity, and the plan's form below the dialog loads it.
  planned.set({ quantity: 700 });
  await item.reload();
  await user.click(screen.getByRole('button', { name: 'Save' }));

  await waitFor(() => expect(afterSave).toHaveBeenCalled());
  expect(planned.get('quantity')).toBe(700);
});

test('a new item can be planned at the share that the plan has of an item in another phase', async () => {
  const { show, user, store, demo } = await startPiece();
  const [row] = demo.db.where('job-production-plans', { project: 1 });
  const plan = await store.find('job-production-plan', row?.id ?? '');
  await store.query('project-estimate-set-lite', { filter: { project: '1' } });
  const item = await store.find('project-phase-revenue-item', '1', {
    include: 'project-phase,project-revenue-item,quantity-estimates',
  });
  const planned = store.create('job-production-plan-project-phase-revenue-item', {
    projectPhaseRevenueItemId: item.id,
    quantity: (item.bidQuantity ?? 0) / 4,
  });
  show(<RevenueItemsDialog plan={plan} planItems={[planned]} onClose={vi.fn()} />);

  await pickOption(user, 'Add a revenue item', /Aggregate Base/);
  await user.click(screen.getByRole('button', { name: /^25% · .*Milling/ }));

  expect(screen.getByRole('textbox', { name: /^Percentage of .*Aggregate Base/ })).toHaveValue('25');
});

test('a planned length is listed in its unit', async () => {
  const { show, store, demo } = await startPiece();
  const [row] = demo.db.where('job-production-plans', { project: 1 });
  const item = demo.db.get('project-phase-revenue-items', 1);
  item
    .one('project-revenue-item')
    ?.set({ 'unit-of-measure': demo.db.where('unit-of-measures', { name: 'Linear Foot' })[0] });
  demo.db.add('job-production-plan-project-phase-revenue-items', {
    'job-production-plan': row,
    'project-phase-revenue-item': item,
    quantity: 1250,
  });

  show(<RevenueItemsCard plan={await store.find('job-production-plan', row?.id ?? '')} />);

  expect(await screen.findByText('1,250 lf')).toBeTruthy();
});

test('whoever plans a project without revenue items reads where they are added', async () => {
  const { show, user, store, demo } = await startPiece();
  const [row] = demo.db.where('job-production-plans', { customer: 1 });
  row?.set({ project: demo.db.add('projects', { name: 'Elm Street', broker: 1 }) });
  const plan = await store.find('job-production-plan', row?.id ?? '');

  show(<RevenueItemsDialog plan={plan} planItems={[]} onClose={vi.fn()} />);
  await user.click(screen.getByRole('combobox', { name: 'Add a revenue item' }));

  await screen.findByText(/They are added on the project’s page “Revenue Items”/);
});
