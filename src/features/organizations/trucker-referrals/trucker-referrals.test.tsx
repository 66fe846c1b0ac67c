import { screen, within } from '@testing-library/react';
import { startApp } from '@testing/start-app';
import { expect, test } from 'vitest';

test('the branch’s truckers are loaded once, and searched without asking the server again', async () => {
  const { user, demo } = await startApp({ at: '/browse/branches/1/truckers/referrals/new' });

  await user.click(await screen.findByRole('combobox', { name: /^Trucker/ }));
  await screen.findAllByRole('option');
  await user.keyboard('Maldo');

  expect(await screen.findByRole('option', { name: /Maldonado/ })).toBeVisible();
  const asked = demo.requests.filter(({ address }) => address.includes('sort=is-managed,company-name'));
  expect(asked.map(({ address }) => address.match(/filter\[.*?]/g))).toEqual([['filter[broker]']]);
});

test('whoever referred a trucker is named on its page, and their profile lists it', async () => {
  const { user, demo } = await startApp({ at: '/browse/users/4/info' });
  const trucker = demo.db.get('truckers', 5).text('company-name');

  await user.click(within(await screen.findByRole('list', { name: 'Referred truckers' })).getByRole('link'));
  await screen.findByRole('heading', { name: trucker, level: 1 });
  expect(await screen.findByText('Referred by')).toBeVisible();
  expect(screen.getByText('Teresa Maldonado')).toBeVisible();
});
