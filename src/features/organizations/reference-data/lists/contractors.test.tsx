import { screen } from '@testing-library/react';
import { startApp } from '@testing/start-app';
import { expect, test } from 'vitest';

test('a contractor needs a name that is free in its branch, and can be deleted again', async () => {
  const { user, demo } = await startApp({
    as: 'planner',
    at: '/browse/branches/1/contractors/new',
    prepare: ({ db }) => db.add('contractors', { name: 'Acme', broker: 1 }),
  });

  await user.type(await screen.findByRole('textbox', { name: 'Name' }), 'Acme{Enter}');
  await screen.findAllByText(/This field must be unique/);

  await user.type(screen.getByRole('textbox', { name: 'Name' }), ' East{Enter}');
  await user.click(await screen.findByRole('link', { name: 'Edit' }));
  await screen.findByRole('textbox', { name: 'Name' });
  await user.click(screen.getByRole('button', { name: /More actions/ }));
  await user.click(await screen.findByRole('menuitem', { name: 'Delete' }));
  await user.click(await screen.findByRole('button', { name: 'Delete' }));

  await screen.findByRole('table', { name: 'Contractors' });
  expect(demo.db.where('contractors', { name: 'Acme East' })).toEqual([]);
});
