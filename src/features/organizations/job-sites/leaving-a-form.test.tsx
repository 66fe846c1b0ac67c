import { act, screen, waitFor } from '@testing-library/react';
import { startApp } from '@testing/start-app';
import { expect, test } from 'vitest';

const LIST = '/browse/branches/1/customers/1/job-sites';

test('a link and Back ask before they drop a filled-in form, and Cancel does not', async () => {
  const { user, router } = await startApp({ at: LIST });
  await act(async () => router.visit(`${LIST}/new`));
  const name = () => screen.findByRole('textbox', { name: 'Name' });

  await user.type(await name(), 'Elm Street');
  await act(async () => router.visit('/now'));
  await user.click(await screen.findByRole('button', { name: 'Keep editing' }));
  await waitFor(() => expect(router.pending).toBeUndefined());
  expect(await name()).toHaveValue('Elm Street');

  await act(async () => router.back());
  await user.click(await screen.findByRole('button', { name: 'Discard' }));
  await waitFor(() => expect(router.current?.path).toBe(LIST));

  await act(async () => router.visit(`${LIST}/new`));
  await user.type(await name(), 'Elm');
  await user.click(screen.getByRole('button', { name: 'Cancel' }));
  await waitFor(() => expect(router.current?.path).toBe(LIST));
  expect(screen.queryByRole('alertdialog')).toBeNull();
});
