import { screen, waitFor } from '@testing-library/react';
import { startApp } from '@testing/start-app';
import { expect, test } from 'vitest';

test('a branch is made once, although Create is pressed again while its page is on the way', async () => {
  const { user, demo, router } = await startApp({ at: '/browse/branches/new' });
  for (const label of ['Company name', 'Abbreviation', 'Notification channel', 'Meridane channel'])
    await user.type(await screen.findByRole('textbox', { name: label }), 'Elm');

  const made = () => demo.db.where('brokers', { 'company-name': 'Elm' });
  let arrive = () => {};
  router.addGate(() => new Promise<void>((resolve) => (arrive = resolve)));

  const save = screen.getByRole('button', { name: 'Create' });
  await user.click(save);
  await waitFor(() => expect(router.pending).toBeDefined());

  await new Promise((resolve) => setTimeout(resolve, 600));
  await user.click(save);
  arrive();

  await screen.findByRole('heading', { name: 'Settings' });
  expect(made()).toHaveLength(1);
});
