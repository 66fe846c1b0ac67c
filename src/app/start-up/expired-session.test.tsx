import { AccessToken } from '@platform/access-token/access-token';
import { Device } from '@platform/shell/device';
import { BrowserStorage } from '@platform/storage/browser-storage';
import { LocalSettings } from '@platform/storage/local-settings';
import { UiStorage } from '@platform/storage/ui-storage';
import { Session } from '@session/user/session';
import { SessionUser } from '@session/user/session-user';
import { act, screen, waitFor, within } from '@testing-library/react';
import { flashTexts } from '@testing/flash-texts';
import { type AppOptions, startApp } from '@testing/start-app';
import { expect, onTestFinished, test, vi } from 'vitest';

const NEW_SITE = '/browse/branches/1/customers/1/job-sites/new';

async function startExpired(options: AppOptions = { as: 'planner' }) {
  const started = await startApp({ ...options, at: NEW_SITE });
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
  await expire();
  await user.type(dialog.getByRole('textbox', { name: 'Login code' }), demo.loginCode);
  await app.use(AccessToken).persist('expired');
  await user.click(dialog.getByRole('button', { name: 'Sign in' }));

  await waitFor(() => expect(screen.queryByRole('dialog')).toBeNull());
  expect(screen.queryByText('Your session has ended.')).toBeNull();
  expect(app.use(AccessToken).value).toBe(token);
  expect(screen.getByRole('textbox', { name: 'Name' })).toHaveValue('Elm');
  expect(page.reloadCount).toBe(0);
});

test('a code that was used up by a lost response is replaced without leaving the page', async () => {
  const { demo, user, name, expire } = await startExpired();
  await user.type(name, 'Elm');
  await expire();
  demo.faults.add({ path: '/v1/login-code-redemptions', drop: 'response', times: 1 });

  await user.click(screen.getByRole('button', { name: 'Login Again' }));
  const dialog = within(await screen.findByRole('dialog', { name: 'Sign in again' }));
  await dialog.findByText(/sent to planner@example.com/);
  const code = dialog.getByRole('textbox', { name: 'Login code' });
  await user.type(code, `${demo.loginCode}{Enter}`);
  await dialog.findByText(/could not be reached/);
  await user.click(dialog.getByRole('button', { name: 'Sign in' }));
  await dialog.findByText(/ask for a new one/);

  await user.click(dialog.getByRole('button', { name: 'Send a new code' }));
  await dialog.findByText(/sent to planner@example.com/);
  expect(dialog.queryByText(/ask for a new one/)).toBeNull();
  await user.type(code, `${demo.loginCode}{Enter}`);
  await waitFor(() => expect(screen.queryByRole('dialog')).toBeNull());
  expect(name).toHaveValue('Elm');
});

test('an administrator who acts as another user signs in again as before, and still acts as them', async () => {
  const { app, demo, user, name, expire } = await startExpired({
    as: 'admin',
    prepare: ({ db }) => db.get('users', 1).set({ '_acting-as': '2' }),
    provide: (newApp) => newApp.use(UiStorage).set('loginContactMethod', 'admin@example.com'),
  });
  app.use(UiStorage).set('loginContactMethod', 'planner@example.com');
  await user.type(name, 'Elm');
  await expire();

  demo.db.get('users', 1).set({ '_acting-as': null });
  await user.click(screen.getByRole('button', { name: 'Login Again' }));
  const dialog = within(await screen.findByRole('dialog', { name: 'Sign in again' }));
  await dialog.findByText(/sent to admin@example.com/);
  await user.type(dialog.getByRole('textbox', { name: 'Login code' }), demo.loginCode);
  await user.click(dialog.getByRole('button', { name: 'Sign in' }));

  await waitFor(() => expect(screen.queryByRole('dialog')).toBeNull());
  expect(demo.db.get('users', 1).text('_acting-as')).toBe('2');
  expect(name).toHaveValue('Elm');
});

test('who stays on a page while another tab acts as somebody else signs in again as themselves', async () => {
  const { app, demo, user, name } = await startExpired({ as: 'admin' });
  await user.type(name, 'Elm');
  demo.db.get('users', 1).set({ '_acting-as': '2' });
  act(() => app.use(BrowserStorage).outsideChanges.emit('ovan-masquerade-switch'));

  await user.click(await screen.findByRole('button', { name: 'Login Again' }));
  const dialog = within(await screen.findByRole('dialog', { name: 'Sign in again' }));
  await dialog.findByText(/sent to admin@example.com/);
  await user.type(dialog.getByRole('textbox', { name: 'Login code' }), demo.loginCode);
  await user.click(dialog.getByRole('button', { name: 'Sign in' }));

  await waitFor(() => expect(screen.queryByRole('dialog')).toBeNull());
  expect(demo.db.get('users', 1).text('_acting-as')).toBe('');
  expect(name).toHaveValue('Elm');
});

test.each([
  { who: 'whose private information is hidden', isHiding: true, address: /sent to you/ },
  { who: 'who has only a phone', hasEmail: false, address: /sent to \+1630/ },
  { who: 'who signed in by phone', used: '(630) 555-0199', address: /sent to \+1630/ },
  { who: 'on whose browser somebody else asked for a code', used: '6305550111', address: /sent to planner@/ },
])(
  'a user $who gets the code where they can read it',
  async ({ isHiding = false, hasEmail = true, used = '', address }) => {
    const { app, demo, user, name, expire } = await startExpired({
      as: 'planner',
      prepare: ({ db }) => db.get('users', 2).set({ 'mobile-number': '+16305550199' }),
      provide(newApp) {
        newApp.use(LocalSettings).setSetting(null, 'isHidingPrivateInformation', isHiding);
        newApp.use(UiStorage).set('loginContactMethod', used);
      },
    });
    if (!hasEmail) Object.assign(app.use(SessionUser).user ?? {}, { emailAddress: '' });
    await user.type(name, 'Elm');
    await expire();

    await user.click(screen.getByRole('button', { name: 'Login Again' }));
    const dialog = within(await screen.findByRole('dialog', { name: 'Sign in again' }));
    await dialog.findByText(address);
    await user.type(dialog.getByRole('textbox', { name: 'Login code' }), demo.loginCode);
    await user.click(dialog.getByRole('button', { name: 'Sign in' }));

    await waitFor(() => expect(screen.queryByRole('dialog')).toBeNull());
    expect(flashTexts(app)).not.toContain('Your session has ended.');
    expect(name).toHaveValue('Elm');
  },
);

test("a colleague's code does not open the page on which somebody else has typed", async () => {
  const { app, demo, user, name, expire } = await startExpired();
  await user.type(name, 'Elm');
  await expire();
  const token = app.use(AccessToken).value;

  await user.click(screen.getByRole('button', { name: 'Login Again' }));
  const dialog = within(await screen.findByRole('dialog', { name: 'Sign in again' }));
  await dialog.findByText(/sent to planner@example.com/);
  const [colleague] = demo.db.where('users', { 'email-address': 'trucker@example.com' });
  demo.db.add('login-code-requests', {
    'device-id': app.use(Device).id,
    result: 'sent',
    '_user-id': colleague?.id,
  });
  await user.type(dialog.getByRole('textbox', { name: 'Login code' }), demo.loginCode);
  await user.click(dialog.getByRole('button', { name: 'Sign in' }));

  await dialog.findByText(/somebody else's code. Only Paula Okafor can/);
  expect(app.use(AccessToken).value).toBe(token);
});

test.each([
  ['planner@example.com', NEW_SITE],
  ['trucker@example.com', '/now'],
])('with nothing typed, one "Login Again" and a sign-in as %s lead to %s', async (who, address) => {
  const { app, demo, page, router, user, expire } = await startExpired();
  await expire();

  await user.click(screen.getByRole('button', { name: 'Login Again' }));
  await waitFor(() => expect(page.reloadCount).toBe(1));
  expect(router.current?.address).toBe('/login');

  await act(async () => app.use(Session).authenticateTask.perform(demo.accessTokenFor(who)));
  expect(router.current?.address).toBe(address);
});

test('a page that can no longer fetch the form for the code stays as it is, and its user is asked', async () => {
  vi.doMock('./sign-in-again', () => Promise.reject(new TypeError('Failed to fetch')));
  onTestFinished(() => vi.doUnmock('./sign-in-again'));
  const { app, user, name, expire } = await startExpired();
  await user.type(name, 'Elm');
  await expire();

  await user.click(screen.getByRole('button', { name: 'Login Again' }));
  await user.click(await screen.findByRole('button', { name: 'Go back' }));
  expect(name).toHaveValue('Elm');
  expect(flashTexts(app)).toEqual(['Your session has ended.']);
});
