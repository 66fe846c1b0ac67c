import { DEMO_USERS } from '@demo/demo-users';
import { screen } from '@testing-library/react';
import { flashTexts } from '@testing/flash-texts';
import { pickOption } from '@testing/pick-option';
import { startApp } from '@testing/start-app';
import { expect, test } from 'vitest';

test('a trucker praises a driver, and a reaction is given and taken back', async () => {
  const { user, demo, visit, router } = await startApp({
    as: 'trucker',
    at: '/browse/branches/1/truckers/1/public-praises/new',
  });
  const driver = demo.db.get('users', DEMO_USERS.driver.id);

  await user.type(await screen.findByRole('textbox', { name: /What they did/ }), 'Stayed late');
  await pickOption(user, /Recipients/, driver.text('name'));
  await user.keyboard('{Escape}');
  // Some users may not read the person whom they praise.
  demo.faults.add({ method: 'GET', path: `/v1/users/${driver.id}`, status: 403 });
  await user.click(screen.getByRole('button', { name: 'Give Praise' }));
  await screen.findByRole('link', { name: 'New Praise' });

  const praise = demo.db.all('public-praises').at(-1);
  expect([praise?.one('organization')?.reference, praise?.many('recipients')]).toEqual([
    'Trucker|1',
    [driver],
  ]);

  await visit(`/browse/public-praises/${praise?.id}`);
  await expect
    .poll(() => router.current?.name)
    .toBe('browse.branches.show.truckers.show.public-praises.show');
  await user.click(await screen.findByRole('button', { name: 'React' }));
  await user.click(await screen.findByRole('menuitem', { name: /tada/ }));
  await expect.poll(() => praise?.many('public-praise-reactions').length).toBe(1);

  await user.click(await screen.findByRole('button', { name: '🎉 1' }));
  await expect.poll(() => praise?.many('public-praise-reactions').length).toBe(0);
});

test.each([
  ['public-praises', { description: 'Kept the road open', 'given-by': DEMO_USERS.customer.id }],
  ['open-door-issues', { description: 'Kept the road open', 'reported-by': DEMO_USERS.driver.id }],
] as const)(
  'a link with only an id opens %s of a customer for somebody who may not open the customer’s pages',
  async (type, values) => {
    const { app, router } = await startApp({
      as: 'driver',
      at: `/browse/${type}/901`,
      prepare: ({ db }) => db.add(type, { id: 901, organization: 'Customer|1', ...values }),
    });

    expect(await screen.findByText('Kept the road open')).toBeVisible();
    expect([router.current?.path, flashTexts(app)]).toEqual([`/browse/${type}/901`, []]);
  },
);

test('a branch’s praises and values leave out those of the customer with the same id, and it can order its values', async () => {
  const { user, visit } = await startApp({
    as: 'admin',
    at: '/browse/branches/1/customers/1/public-praises',
  });
  await screen.findAllByText('Build it once');

  await visit('/browse/branches/1');
  const praises = (await screen.findByRole('list', { name: 'Public praises' })).textContent;
  expect(praises).toMatch(/flaggers/);
  expect(praises).not.toMatch(/cold load/);

  await visit('/browse/branches/1/culture-values');

  await user.click(await screen.findByRole('button', { name: 'Move Own the outcome up' }));
  await expect
    .poll(() => screen.getByRole('list', { name: 'Culture Values' }).textContent)
    .toMatch(/^Own the outcome/);
  expect(screen.queryByText('Build it once')).toBeNull();
});
