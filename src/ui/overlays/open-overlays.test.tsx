import { act, screen, waitFor } from '@testing-library/react';
import { startApp } from '@testing/start-app';
import { expect, test } from 'vitest';

test('Back closes a dialog and not the page beneath it, and asks first if something would be lost', async () => {
  const { user, visit, router } = await startApp({ as: 'driver', at: '/about' });
  await visit('/now');
  const back = () =>
    act(async () => {
      router.back();
      await router.settled();
    });
  const open = async () => user.click(await screen.findByRole('button', { name: 'Add Readings' }));

  await open();
  await screen.findByRole('dialog');
  await back();
  await waitFor(() => expect(screen.queryByRole('dialog')).toBeNull());

  await open();
  await user.type(await screen.findByLabelText('Odometer'), '12');
  await back();
  await screen.findByRole('alertdialog', { name: 'Discard your changes?' });
  await back();
  await waitFor(() => expect(screen.queryByRole('alertdialog')).toBeNull());
  expect(screen.getByLabelText('Odometer')).toHaveValue('12');

  await back();
  await user.click(await screen.findByRole('button', { name: 'Discard' }));
  await waitFor(() => expect(screen.queryByRole('dialog')).toBeNull());
  expect(router.current?.path).toBe('/now');

  await back();
  expect(router.current?.path).toBe('/about');
});

test('Back closes a dialog also on the page at which the client was opened, and a list of choices in it first', async () => {
  const { user, router } = await startApp({ as: 'driver', at: '/now' });
  const back = () =>
    act(async () => {
      router.back();
      await router.settled();
    });

  await user.click(await screen.findByRole('button', { name: 'Add Readings' }));
  await user.click(await screen.findByRole('combobox', { name: 'State' }));
  await screen.findByRole('listbox');

  await back();
  await waitFor(() => expect(screen.queryByRole('listbox')).toBeNull());
  expect(screen.getByRole('dialog')).toBeVisible();

  await back();
  await waitFor(() => expect(screen.queryByRole('dialog')).toBeNull());
  expect(router.current?.path).toBe('/now');
});
