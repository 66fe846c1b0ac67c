import { screen, waitFor } from '@testing-library/react';
import { pickOption } from '@testing/pick-option';
import { startWithPlan } from '@testing/start-with-plan';
import { expect, test, vi } from 'vitest';
import { QuickEditDialog } from './quick-edit-dialog';

test('a saved plan takes what was changed, and its start site follows its job site', async () => {
  const { show, user, demo, row } = await startWithPlan();
  row.set({ '_start-site': 'JobSite|1' });
  const otherSite = demo.db.add('job-sites', {
    name: 'Quarry Lane',
    customer: row.one('customer'),
    'is-active': true,
  });
  const quantities = () => row.many('job-production-plan-material-types').map((each) => each.get('quantity'));
  const [first, ...others] = quantities();
  const afterSave = vi.fn<() => void>();

  show(
    <QuickEditDialog
      planId={row.id}
      beforeSave={(form) => (form.notes = 'From the board')}
      afterSave={afterSave}
      onCancel={() => {}}
    />,
  );
  const [quantity] = await screen.findAllByRole('textbox', { name: 'Quantity' });
  await user.type(quantity ?? document.body, '{Control>}a{/Control}55');
  await pickOption(user, 'Job site', /Quarry Lane/);
  expect(quantities()).toEqual([first, ...others]);

  await user.click(screen.getByRole('button', { name: 'Update' }));
  await waitFor(() => expect(afterSave).toHaveBeenCalledOnce());

  expect(quantities()).toEqual([55, ...others]);
  expect(row.many('job-production-plan-material-sites')).toHaveLength(1);
  expect([row.one('start-site')?.reference, row.text('notes')]).toEqual([
    otherSite.reference,
    'From the board',
  ]);
});

test('a material that becomes another says what it keeps of the former one: its display name and cost code', async () => {
  const { show, user, demo, row } = await startWithPlan();
  row.many('job-production-plan-material-types')[0]?.set({
    'explicit-display-name': 'Top Course',
    'default-cost-code': demo.db.add('cost-codes', {
      code: '32-12',
      description: 'Base',
      customer: row.one('customer'),
    }),
  });
  show(<QuickEditDialog planId={row.id} afterSave={vi.fn()} onCancel={vi.fn()} />);

  const [material] = await screen.findAllByRole('combobox', { name: 'Material' });
  expect(screen.queryByText(/Top Course|32-12/)).toBeNull();
  await user.click(material as HTMLElement);
  await user.click(await screen.findByRole('option', { selected: false, name: /^N50 Surface/ }));
  await screen.findByText(
    'The plan still calls it “Top Course”. That is its display name. Its tickets are still booked to 32-12: Base.',
  );
});

test('a plan that gets another job number says which one its tickets have', async () => {
  const { show, user, row } = await startWithPlan();
  row.set({ 'job-number': 'J-1', 'raw-job-number': 'J-1' });
  show(<QuickEditDialog planId={row.id} afterSave={vi.fn()} onCancel={vi.fn()} />);

  const number = await screen.findByRole('textbox', { name: 'Job number' });
  expect(screen.queryByText(/On its tickets/)).toBeNull();
  await user.type(number, '7');
  await screen.findByText('On its tickets: J-1');
});
