import { screen, waitFor } from '@testing-library/react';
import { pickOption } from '@testing/pick-option';
import { startApp } from '@testing/start-app';
import { expect, test } from 'vitest';

const button = (name: string) => screen.findByRole('button', { name });

test('a new step takes the next place of its tour, and needs its texts', async () => {
  const { user, demo } = await startApp({ at: '/browse/admin/ui-tours/1' });
  const last = Math.max(...demo.db.all('ui-tour-steps').map((step) => step.number('sequence')));

  await screen.findByText('Make a plan');
  await user.click(await button('New Step'));
  await user.click(await button('Create'));
  expect(await screen.findAllByText(/Content is required/)).not.toEqual([]);

  for (const name of ['Name', 'Content']) await user.type(screen.getByRole('textbox', { name }), 'end');
  await pickOption(user, 'Abbreviation', 'Any page: content');
  await user.click(await button('Create'));

  await waitFor(() => expect(demo.db.all('ui-tour-steps').at(-1)?.number('sequence')).toBe(last + 1));
});

test('a day that was typed just before saving a feature is saved', async () => {
  const { user, demo } = await startApp({ at: '/browse/admin/features' });

  await user.click(await button('New Feature'));
  await user.click(await button('Create'));
  expect(await screen.findAllByText(/Generic Name cannot be blank/)).not.toEqual([]);

  await user.type(screen.getByRole('textbox', { name: 'Generic Name' }), 'Night shifts');
  await user.type(screen.getByRole('textbox', { name: 'Released On' }), '2026-05-04{Enter}');

  expect(await screen.findByText('Feature saved')).toBeVisible();
  expect(demo.db.where('features', { 'name-generic': 'Night shifts' })[0]?.text('released-on')).toBe(
    '2026-05-04',
  );
});

test('a search for features leaves the best match first', async () => {
  const { user, demo } = await startApp({ at: '/browse/admin/features' });

  await user.type(await screen.findByRole('searchbox', { name: 'Search' }), 'night shifts');

  const searches = () =>
    demo.requests.filter(({ address }) => address.includes('filter[similar]=night shifts'));
  await waitFor(() => expect(searches()).not.toEqual([]));
  expect(searches().every(({ address }) => !address.includes('sort='))).toBe(true);
});
