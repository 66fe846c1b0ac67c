import { emptyPage, mount } from '@core/router/tree/mount';
import { AccessToken } from '@platform/access-token/access-token';
import { SimulatedShell } from '@platform/shell/simulated/simulated-shell';
import { UiStorage } from '@platform/storage/ui-storage';
import { Translator } from '@platform/translation/translator';
import { SessionUser } from '@session/user/session-user';
import { screen, waitFor } from '@testing-library/react';
import { type AppOptions, startApp } from '@testing/start-app';
import { expect, test } from 'vitest';

const mounts = [mount('', { yard: emptyPage })];

async function start(options: AppOptions = {}) {
  const started = await startApp({ as: null, at: '/login', mounts, ...options });

  async function enter(label: string, text: string) {
    const field = await screen.findByLabelText(label);
    await started.user.clear(field);
    await started.user.type(field, `${text}{Enter}`);
  }

  return { ...started, enter };
}

const expectAlert = (text: string) =>
  waitFor(() => expect(screen.getByRole('alert')).toHaveTextContent(text));

test('a deep link leads through sign-in and back, and leaves no code in the store', async () => {
  const { app, demo, router, store, enter } = await start({ at: '/yard?gate=2' });
  expect(router.current?.address).toBe('/login');

  await enter('Email or mobile number', 'planner@example.com');
  await enter('Login code', '123');
  await expectAlert('Code must be 4-6 digits');
  await enter('Login code', '000001');
  await expectAlert("That code didn't work");

  await enter('Login code', demo.loginCode);
  await waitFor(() => expect(router.current?.address).toBe('/yard?gate=2'));

  expect(app.use(SessionUser).user?.name).toBe('Paula Okafor');
  expect(app.use(UiStorage).get('loginContactMethod')).toBe('planner@example.com');
  expect(store.peekAll('login-code-redemption')).toEqual([]);
});

const path = '/v1/login-code-requests';
const response = { data: { type: 'login-code-requests', id: '1', attributes: { result: 'queued' } } };

test.each([
  ['paula', undefined, 'Please enter registered email or phone to continue'],
  ['nobody@example.com', undefined, "There isn't a user with that contact method"],
  ['planner@example.com', { path, status: 500 }, 'You may be offline or have server.test blocked.'],
  [
    'planner@example.com',
    { path, status: 201, body: JSON.stringify(response) },
    'There was an unexpected response',
  ],
])('asking for a code for %s says why none comes (%#)', async (contact, fault, message) => {
  const { router, enter } = await start({ prepare: (demo) => fault && demo.faults.add(fault) });

  await enter('Email or mobile number', contact);
  await expectAlert(message);
  expect(router.current?.address).toBe('/login');
});

test('an address may fill in the contact method or the code, but signs nobody in', async () => {
  const { app, demo, router, visit } = await start({ at: '/login/driver@example.com' });
  expect(screen.getByLabelText('Email or mobile number')).toHaveValue('driver@example.com');

  await visit('/login/code-sent?login-code=77&redemption-code=4321');
  expect(screen.getByLabelText('Login code')).toHaveValue('4321');

  await visit(`/yard?accessToken=${demo.accessTokenFor('admin@example.com')}`);
  expect([router.current?.address, app.use(AccessToken).value]).toEqual(['/login', null]);
});

test('somebody who is signed in is not shown the sign-in screen', async () => {
  await start({ as: 'driver' });
  expect(screen.queryByRole('heading', { name: 'Sign in' })).toBeNull();
});

test('a refused token shows no screen, and "Login Again" ends the session', async () => {
  const { app, page, router, user } = await start({
    as: 'planner',
    at: '/yard',
    prepare: ({ faults }) => faults.add({ path: '/v1/users/me', status: 401, detail: 'Expired' }),
  });

  await screen.findByText('Error logging in: Expired; Please try logging in again if the problem persists.');
  expect(router.activeSlots).toEqual([]);
  expect(app.use(AccessToken).value).not.toBeNull();

  await user.click(screen.getByRole('button', { name: 'Login Again' }));
  await waitFor(() => expect(page.reloadCount).toBe(1));
  expect([router.current?.address, await app.use(AccessToken).restore()]).toEqual(['/login', null]);
});

test('a failed load without an error list is told by its message, and can be tried again', async () => {
  const { app, user } = await start({
    as: 'planner',
    at: '/yard',
    prepare: ({ faults }) =>
      faults.add({ path: '/v1/users/me', status: 200, body: '{"data":null}', times: 1 }),
  });

  await screen.findByText('Error logging in: The server named no user for this session.');
  await user.click(screen.getByRole('button', { name: /again|retry/i }));
  await waitFor(() => expect(app.use(SessionUser).userId).toBe('2'));
});

test('whoever signs in reads it in the language of their phone', async () => {
  await start({
    shell: Object.assign(new SimulatedShell(), { languageTag: 'es-MX' }),
    provide: (app) => (app.use(Translator).phrases = { 'Sign in': 'Iniciar sesión' }),
  });

  expect(await screen.findByRole('heading', { name: 'Iniciar sesión' })).toBeVisible();
});
