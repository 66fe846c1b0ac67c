import { screen, waitFor } from '@testing-library/react';
import { pickOption } from '@testing/pick-option';
import { startApp } from '@testing/start-app';
import { expect, test } from 'vitest';

test('a business unit is created once although its first save is refused, then edited and deleted', async () => {
  const { user, demo, store } = await startApp({
    as: 'planner',
    at: '/browse/branches/1/business-units/new',
  });
  const stored = () => demo.db.where('business-units', { 'company-name': 'Bridges' });

  demo.faults.add({ method: 'POST', path: '/v1/business-units', status: 422, detail: 'Not today', times: 1 });
  await user.type(await screen.findByRole('textbox', { name: 'Company name' }), 'Bridges');
  await user.type(screen.getByRole('textbox', { name: 'External ID' }), 'B-7{Enter}');
  await screen.findByText(/Not today/);

  await user.click(screen.getByRole('button', { name: 'Create' }));
  await user.click(await screen.findByRole('link', { name: 'Bridges' }));
  expect(store.peekAll('business-unit').filter(({ companyName }) => companyName === 'Bridges')).toHaveLength(
    1,
  );

  await user.clear(await screen.findByRole('textbox', { name: 'External ID' }));
  await user.click(screen.getByRole('button', { name: 'Update' }));
  await user.click(await screen.findByRole('link', { name: 'Bridges' }));
  expect(stored().map((unit) => unit.text('external-id'))).toEqual(['']);

  await screen.findByRole('textbox', { name: 'External ID' });
  await user.click(screen.getByRole('button', { name: /More actions/ }));
  await user.click(await screen.findByRole('menuitem', { name: 'Delete' }));
  await user.click(await screen.findByRole('button', { name: 'Delete' }));
  await screen.findByRole('table', { name: 'Business Units' });
  expect(stored()).toEqual([]);
});

test('a member who is no manager may edit a business unit, but is not offered a new one', async () => {
  const { user, demo } = await startApp({
    as: 'planner',
    at: '/browse/branches/1/business-units',
    prepare: ({ db }) =>
      db.all('broker-memberships').forEach((row) => row.set({ kind: 'operations', 'is-admin': false })),
  });

  const unit = await screen.findByRole('link', {
    name: demo.db.get('business-units', 1).text('company-name'),
  });
  expect(screen.queryByText('New Business Unit')).toBeNull();

  await user.click(unit);
  expect(await screen.findByRole('textbox', { name: 'External ID' })).toBeEnabled();
});

test("the customers' business unit stays chosen when a filter changes", async () => {
  const { user, demo, router } = await startApp({ as: 'planner', at: '/browse/branches/1/customers' });
  const name = demo.db.get('business-units', 1).text('company-name');

  await pickOption(user, 'Business unit', new RegExp(name));
  await user.type(screen.getByRole('searchbox', { name: 'Company name' }), 'a{Enter}');

  await waitFor(() => expect(router.current?.address).toContain('company-name=a'));
  expect(screen.getByRole('combobox', { name: 'Business unit' })).toHaveTextContent(name);
});

test("a business unit's page lists its customers, and takes in another", async () => {
  const { user, demo } = await startApp({ as: 'planner', at: '/browse/branches/1/business-units/1' });
  const customers = () =>
    demo.db.where('business-unit-customers', { 'business-unit': 1 }).map((link) => link.one('customer')?.id);
  const other = demo.db.get('customers', 2).text('company-name');
  expect(customers()).not.toContain('2');

  await pickOption(user, 'Add a customer', other);
  const remove = await screen.findByRole('button', { name: `Remove ${other}` });
  await waitFor(() => expect(customers()).toContain('2'));

  await user.click(remove);
  await waitFor(() => expect(customers()).not.toContain('2'));
});
