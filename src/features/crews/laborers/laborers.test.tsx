import { screen, waitFor, within } from '@testing-library/react';
import { pickOption } from '@testing/pick-option';
import { startApp } from '@testing/start-app';
import { expect, test } from 'vitest';

const LABORERS = '/browse/branches/1/customers/1/laborers';

test('a person gets two classifications and a credential; a retry doubles nothing; a removal deletes', async () => {
  const { user, demo, router } = await startApp({
    as: 'customer',
    at: `${LABORERS}/new`,
    prepare({ db }) {
      db.add('customer-memberships', {
        organization: 'Customer|1',
        kind: 'operations',
        user: db.add('users', { id: 901, name: 'Zora Quill' }),
      });
    },
  });
  const [first = '', second = ''] = demo.db.all('labor-classifications').map((row) => row.text('name'));
  const held = (type: string) => demo.db.where(type, { user: demo.db.get('users', 901) });
  const press = async (name: string) => user.click(await screen.findByRole('button', { name }));
  async function classify(index: number, name: string) {
    await user.click(screen.getAllByRole('combobox', { name: 'Classification' }).at(index) ?? document.body);
    await user.click(await screen.findByRole('option', { name }));
  }

  await user.click(await screen.findByRole('combobox', { name: 'Member' }));
  await user.keyboard('zora');
  await user.click(await screen.findByRole('option', { name: 'Zora Quill' }));
  await user.type(screen.getByRole('textbox', { name: 'External ID' }), 'Z-1');
  await classify(0, first);
  await press('Add Classification');
  await classify(1, second);
  await pickOption(
    user,
    'Add a credential',
    new RegExp(demo.db.all('user-credential-classifications')[0]?.text('name') ?? ''),
  );
  demo.faults.add({
    method: 'POST',
    path: '/v1/user-credentials',
    status: 422,
    detail: 'Not today',
    times: 1,
  });
  await press('Save');
  await screen.findByText('Not today');
  expect(screen.queryByText('Laborer Added')).toBeNull();

  await press('Save');
  await screen.findByText('Laborer Added');
  expect(held('laborers').map((row) => row.text('external-laborer-id'))).toEqual(['Z-1', 'Z-1']);
  expect(held('user-credentials')).toHaveLength(1);
  await within(await screen.findByRole('navigation', { name: 'Laborers' })).findByRole('link', {
    name: 'Zora Quill',
  });

  await user.click(await screen.findByRole('link', { name: 'Edit' }));
  await user.click((await screen.findAllByRole('button', { name: 'Remove' })).at(1) ?? document.body);
  await press('Save');
  await waitFor(() => expect(router.current?.path).toBe(`${LABORERS}/901`));
  expect(held('laborers')).toHaveLength(1);
});
