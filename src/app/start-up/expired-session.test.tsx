import { AccessToken } from '@platform/access-token/access-token';
import { Session } from '@session/user/session';
import { act, screen, waitFor, within } from '@testing-library/react';
import { startApp } from '@testing/start-app';
import { expect, test } from 'vitest';

const NEW_SITE = '/browse/branches/1/customers/1/job-sites/new';

async function startExpired() {
  const started = await startApp({ as: 'planner', at: NEW_SITE });
  const { demo, store } = started;
  const name = await screen.findByRole('textbox', { name: 'Name' });

  const expire = async () => {
    demo.faults.add({ path: '/v1/crafts', status: 401, detail: 'Expired', times: 2 });
    await act(() => Promise.allSettled([store.query('craft', {}), store.query('craft', { sort: 'name' })]));
  };
  return { ...started, name, expire };
}

test('a new login code is taken over the page, and what was typed there stays', async () => {
  const { app, demo, page, user, name, expire } = await startExpired();
  await user.type(name, 'Elm');
  await expire();
  const token = app.use(AccessToken).value;

  await user.click(screen.getByRole('button', { name: 'Login Again' }));
  const dialog = within(await screen.findByRole('dialog', { name: 'Sign in again' }));
  await dialog.findByText(/sent to planner@example.com/);
  await user.type(dialog.getByRole('textbox', { name: 'Login code' }), demo.loginCode);
  await app.use(AccessToken).persist('expired');
  await user.click(dialog.getByRole('button', { name: 'Sign in' }));

  await waitFor(() => expect(screen.queryByRole('dialog')).toBeNull());
  expect(app.use(AccessToken).value).toBe(token);
  expect(screen.getByRole('textbox', { name: 'Name' })).toHaveValue('Elm');
  expect(page.reloadCount).toBe(0);
});

test('with nothing typed, one "Login Again" leads through the sign-in and back', async () => {
  const { app, page, router, user, expire } = await startExpired();
  const token = app.use(AccessToken).value;
  await expire();

  await user.click(screen.getByRole('button', { name: 'Login Again' }));
  await waitFor(() => expect(page.reloadCount).toBe(1));
  expect(router.current?.address).toBe('/login');

  await act(async () => app.use(Session).authenticateTask.perform(token));
  expect(router.current?.address).toBe(NEW_SITE);
});
