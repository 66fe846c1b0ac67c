import { screen, waitFor } from '@testing-library/react';
import { pickOption } from '@testing/pick-option';
import { press } from '@testing/press';
import { startApp } from '@testing/start-app';
import { expect, test } from 'vitest';

test("a supplier's material is said to equal another's, and that can be taken back", async () => {
  const { user, demo } = await startApp({
    as: 'supplier',
    at: '/browse/branches/1/material-suppliers/1/material-type-conversions',
    prepare: ({ db }) => db.add('material-suppliers', { name: 'Heron Sand', broker: 1 }),
  });

  await user.click(await screen.findByRole('button', { name: 'New Conversion' }));
  await pickOption(user, 'Own material', /^N50 Binder/);
  await pickOption(user, 'Other supplier', /^Bluffside/);
  await pickOption(user, "Other supplier's material", /^CA-6/);

  // After a change of the supplier, the chosen material must disappear, because it belongs to the former supplier.
  await pickOption(user, 'Other supplier', /^Heron/);
  expect(screen.getByRole('combobox', { name: "Other supplier's material" })).not.toHaveTextContent('CA-6');
  await pickOption(user, 'Other supplier', /^Bluffside/);
  await pickOption(user, "Other supplier's material", /^CA-6/);
  press('Create');

  const row = await screen.findByRole('row', { name: /N50 Binder.*Bluffside.*CA-6/ });
  expect(demo.db.all('material-type-conversions')[0]?.one('material-supplier')?.id).toBe('1');

  await user.click(await screen.findByRole('button', { name: /^More actions for N50 Binder/ }));
  await user.click(await screen.findByRole('menuitem', { name: 'Delete' }));
  press('Delete');
  await waitFor(() => expect(row).not.toBeInTheDocument());
});

test('another supplier is found by typing its name', async () => {
  const { user } = await startApp({
    as: 'supplier',
    at: '/browse/branches/1/material-suppliers/1/material-type-conversions',
  });
  await user.click(await screen.findByRole('button', { name: 'New Conversion' }));
  const supplier = await screen.findByRole('combobox', { name: 'Other supplier' });

  await user.click(supplier);
  await screen.findByRole('option', { name: /^Bluffside/ });
  await user.keyboard('bluff');
  expect(screen.getByRole('combobox', { name: 'Search' })).toHaveValue('bluff');
  await waitFor(() => expect(screen.getByRole('listbox')).toHaveAttribute('aria-busy', 'false'));
  await user.keyboard('{Enter}');
  expect(supplier).toHaveTextContent(/^Bluffside/);
});
