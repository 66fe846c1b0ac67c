import { platformApp } from '@testing/platform-app';
import { expect, onTestFinished, test, vi } from 'vitest';
import { SimulatedShell } from '../shell/simulated/simulated-shell';
import { BrowserStorage } from '../storage/browser-storage';
import { Cookies, DocumentCookies } from '../storage/cookies';
import { LocalStorage } from '../storage/local-storage';
import { AccessToken } from './access-token';
import { storedSessionFor } from './stored-session';

test('a session lasts until it is cleared, and takes the server cookies with it', async () => {
  const { app } = platformApp();
  app.use(Cookies).set('ovan_session', 'abc');

  await app.use(AccessToken).persist('secret');
  expect(await new AccessToken(app).restore()).toBe('secret');

  await app.use(AccessToken).clear();
  expect(await new AccessToken(app).restore()).toBeNull();
  expect(app.use(Cookies).get('ovan_session')).toBeNull();
});

test.each(['{}', '{"authenticated":{"access_token":" "}}', 'oops'])('%s restores nobody', async (stored) => {
  const { app } = platformApp();
  app.use(BrowserStorage).setItem('ovan-session', stored);

  expect(await app.use(AccessToken).restore()).toBeNull();
});

test('a cookie keeps the session where storage is blocked', async () => {
  const blocked = () => {
    throw new Error('Blocked');
  };
  const cookies = platformApp().app.use(Cookies);
  const visit = () => {
    const { app } = platformApp();
    app.provide(Cookies, () => cookies).provide(BrowserStorage, () => new LocalStorage(app, blocked));
    return app.use(AccessToken);
  };

  await visit().persist('secret');

  expect(await visit().restore()).toBe('secret');
});

test('a cookie that another host of the domain has set signs nobody in, and a broken one does no harm', async () => {
  const { app } = platformApp();
  app.use(Cookies).set('ovan-session', storedSessionFor('somebody else'));
  expect(await app.use(AccessToken).restore()).toBeNull();

  document.cookie = 'ovan-session=%';
  onTestFinished(() => void (document.cookie = 'ovan-session=; max-age=0'));
  expect(new DocumentCookies(app).get('ovan-session')).toBeNull();
});

test('the phone shell keeps it in its preferences, all of which a logout clears', async () => {
  const shell = new SimulatedShell();
  await shell.preferences.set('isTracking', 'true');
  await platformApp({ shell }).app.use(AccessToken).persist('secret');

  const token = platformApp({ shell }).app.use(AccessToken);
  expect(await token.restore()).toBe('secret');

  await token.clear();
  expect(shell.storedPreferences).toEqual({});
});

test("tells of another tab's logout, and not of its other writes", async () => {
  const { app } = platformApp();
  const storage = app.use(BrowserStorage);
  const listener = vi.fn();
  await app.use(AccessToken).persist('secret');
  app.use(AccessToken).onChangeElsewhere(listener);

  storage.outsideChanges.emit('ovan-session');
  storage.removeItem('ovan-session');
  storage.outsideChanges.emit('storage:ui');
  storage.outsideChanges.emit('ovan-session');

  expect(listener.mock.calls).toEqual([[null]]);
});
