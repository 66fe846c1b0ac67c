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

test("what a colleague's change kept from being saved outlasts its form, and waits for its user", async () => {
  const { user, demo, visit } = await startApp({ at: `${LIST}/1/edit` });
  const site = demo.db.get('job-sites', 1);
  const name = await screen.findByRole('textbox', { name: 'Name' });

  await user.clear(name);
  await user.type(name, 'Elm Street');
  site.set({ name: 'Oak Street' });
  const respond = demo.faults.hold({ path: '/v1/job-sites/1', times: 1 });
  await user.click(screen.getByRole('button', { name: 'Save' }));
  const isHeld = () =>
    demo.requests.some(({ address, status }) => !status && address.startsWith('/v1/job-sites/1?'));
  await waitFor(() => expect(isHeld()).toBe(true));
  await visit('/now');
  respond();

  await screen.findByText('Not saved: Name');
  screen.getByText(/It now reads:\s“Oak Street”/);
  site.set({ name: 'Pine Street' });
  await user.click(screen.getByRole('button', { name: 'Try again' }));

  await screen.findByText(/It now reads:\s“Pine Street”/);
  await waitFor(() => expect(screen.queryByText(/Oak Street/)).toBeNull());
  await user.click(screen.getByRole('button', { name: 'Try again' }));
  await waitFor(() => expect(site.get('name')).toBe('Elm Street'));
});

test('a form that is left while it is still being checked is saved all the same', async () => {
  const { user, router, demo } = await startApp({ at: `${LIST}/1/edit` });
  const name = await screen.findByRole('textbox', { name: 'Name' });

  await user.clear(name);
  await user.type(name, 'Elm Street');
  const respond = demo.faults.hold({ path: /filter/ });
  await user.click(screen.getByRole('button', { name: 'Save' }));
  await act(async () => router.visit('/now'));
  respond();

  await waitFor(() => expect(demo.db.get('job-sites', 1).get('name')).toBe('Elm Street'));
  await waitFor(() => expect(router.current?.path).toBe('/now'));
  expect(screen.queryByRole('alertdialog')).toBeNull();
});
