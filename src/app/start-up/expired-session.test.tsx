import { AccessToken } from '@platform/access-token/access-token';
import { Session } from '@session/user/session';
import { act, screen, waitFor, within } from '@testing-library/react';
import { startApp } from '@testing/start-app';
import { expect, test } from 'vitest';

const NEW_SITE = '/browse/branches/1/customers/1/job-sites/new';

test('a token that is refused at work offers one "Login Again", which warns of typing and leads back', async () => {
  const { app, demo, page, router, store, user } = await startApp({ as: 'planner', at: NEW_SITE });
  const token = app.use(AccessToken).value;
  await user.type(await screen.findByRole('textbox', { name: 'Name' }), 'Elm');

  demo.faults.add({ path: '/v1/crafts', status: 401, detail: 'Expired' });
  await act(() => Promise.allSettled([store.query('craft', {}), store.query('craft', { sort: 'name' })]));

  const question = async () => within(await screen.findByRole('alertdialog'));
  await user.click(screen.getByRole('button', { name: 'Login Again' }));
  await user.click((await question()).getByRole('button', { name: 'Go back' }));
  expect(await screen.findByRole('textbox', { name: 'Name' })).toHaveValue('Elm');

  await user.click(await screen.findByRole('button', { name: 'Login Again' }));
  await user.click((await question()).getByRole('button', { name: 'Login Again' }));
  await waitFor(() => expect(page.reloadCount).toBe(1));
  expect(router.current?.address).toBe('/login');

  await act(async () => app.use(Session).authenticateTask.perform(token));
  expect(router.current?.address).toBe(NEW_SITE);
});
