import { RouterHistory } from '@core/router/history/router-history';
import { emptyPage, mount } from '@core/router/tree/mount';
import { AccessToken } from '@platform/access-token/access-token';
import { FlashMessages } from '@platform/flash/flash-messages';
import { BackgroundGeolocation } from '@platform/geolocation/background-geolocation';
import { UnsavedWork } from '@platform/page/unsaved-work';
import { PushNotifications } from '@platform/shell/push-notifications';
import { SimulatedShell } from '@platform/shell/simulated/simulated-shell';
import { UiStorage } from '@platform/storage/ui-storage';
import { act, screen, waitFor } from '@testing-library/react';
import { flashTexts } from '@testing/flash-texts';
import { startApp } from '@testing/start-app';
import { expect, onTestFinished, test, vi } from 'vitest';
import { Masquerade } from './masquerade';
import { Session } from './session';
import { SessionUser } from './session-user';

const mounts = [mount('browse', { yard: emptyPage, shed: emptyPage })];

test('a start without a network says nothing, and goes on when the network is back', async () => {
  const shell = new SimulatedShell();
  shell.setConnected(false);

  const { app, demo, router } = await startApp({
    at: '/browse/yard',
    mounts,
    shell,
    prepare: ({ faults }) => faults.add({ drop: true }),
  });
  expect([app.use(SessionUser).user, app.use(FlashMessages).queue]).toEqual([null, []]);

  demo.faults.clear();
  act(() => shell.setConnected(true));

  await waitFor(() => expect(router.activeSlots.at(-1)?.node.name).toBe('browse.yard'));
  expect(app.use(SessionUser).userId).toBe('1');
});

test('a start that lacks code offers a new page, since a browser does not fetch a failed script again', async () => {
  const types = '@app/record-types/all-record-types';
  vi.doMock(types, () => Promise.reject(new TypeError('Failed to fetch')));
  onTestFinished(() => vi.doUnmock(types));
  const { page, user } = await startApp({ at: '/browse/yard', mounts });

  await user.click(screen.getByRole('button', { name: 'Try again' }));
  expect(page.reloadCount).toBe(1);
});

test.each([
  ['admin', 1],
  [null, 0],
] as const)('while the user loads, the first screen’s code is on its way for %s', async (as, count) => {
  const yard = vi.fn(emptyPage);

  await startApp({
    as,
    at: '/browse/yard',
    mounts: [mount('browse', { yard })],
    prepare: ({ faults }) => faults.add({ path: '/v1/users/me', status: 500 }),
  });
  expect(yard).toHaveBeenCalledTimes(count);
});

test('logging out of a phone ends its messages, its tracking and a masquerade, and lets its screen sleep', async () => {
  const shell = new SimulatedShell();
  const { app, demo, page, router } = await startApp({
    at: '/browse/yard',
    mounts,
    shell,
    prepare: ({ db }) => db.get('users', 1).set({ '_acting-as': '5' }),
  });
  expect(app.use(SessionUser)).toMatchObject({
    userId: '5',
    isMasquerading: true,
    masqueradeName: 'Dale Kowalczyk',
  });
  app.use(PushNotifications).token = 'phone';

  const tracking = app.use(BackgroundGeolocation);
  const upload = () => ({ url: 'https://server.test/positions', headers: {} });
  await tracking.ready({ title: 'Ovan', message: 'Sharing your location', distanceFilter: 25, upload });
  await shell.positions.requestPermission();
  await tracking.start();

  await act(async () => app.use(Session).logoutTask.perform());

  expect([
    app.use(PushNotifications).token,
    await app.use(AccessToken).restore(),
    app.use(SessionUser).user,
  ]).toEqual([null, null, null]);
  expect(demo.db.get('users', 1).text('_acting-as')).toBe('');
  expect(shell.location.watching).toBeNull();
  expect(shell.callsTo('keepAwake')).toEqual([[false]]);
  expect(router.current?.address).toBe('/login');
  expect(page.reloadCount).toBe(1);
});

test.each([
  ['planner', '/browse/yard'],
  ['trucker', '/now'],
])('after a token that was refused at the start, the %s comes to %s', async (next, address) => {
  const { app, demo, router } = await startApp({
    as: 'planner',
    at: '/browse/yard',
    mounts,
    provide: (newApp) => newApp.use(UiStorage).set('lastUserId', '2'),
    prepare: ({ faults }) => faults.add({ path: '/v1/users/me', status: 401, times: 1 }),
  });

  act(app.use(Session).loginAgain);
  await waitFor(() => expect(router.current?.address).toBe('/login'));

  await act(async () =>
    app.use(Session).authenticateTask.perform(demo.accessTokenFor(`${next}@example.com`)),
  );
  expect(router.current?.address).toBe(address);
});

test.each([
  ['planner', '/browse/yard'],
  ['trucker', '/now'],
])('Back after a logout, and then a sign-in, leads the %s to %s', async (next, address) => {
  const { app, demo, router, visit } = await startApp({ as: 'planner', at: '/browse/yard', mounts });
  await visit('/browse/shed');
  await act(async () => app.use(Session).logoutTask.perform());

  await act(async () => {
    app.use(RouterHistory).go(-1);
    await Promise.resolve();
    await router.settled();
  });
  expect(router.current?.address).toBe('/login');

  await act(async () =>
    app.use(Session).authenticateTask.perform(demo.accessTokenFor(`${next}@example.com`)),
  );
  expect(router.current?.address).toBe(address);
});

test('a refused masquerade changes nothing', async () => {
  const { app, page, router } = await startApp({ as: 'planner', at: '/browse/yard', mounts });

  await expect(app.use(Masquerade).enterMasqueradeModeTask.perform('1')).rejects.toMatchObject({
    status: '403',
  });
  expect(router.current?.address).toBe('/browse/yard');
  expect(page.reloadCount).toBe(0);
});

test('a masquerade waits for unsaved work, and then no open draft keeps the old page', async () => {
  const { app, demo, page } = await startApp({ at: '/browse/yard', mounts });
  const { enterMasqueradeModeTask } = app.use(Masquerade);
  const unsavedWork = app.use(UnsavedWork);
  const state = () => [demo.db.get('users', 1).text('_acting-as'), page.reloadCount];

  const save = unsavedWork.add();
  await act(async () => enterMasqueradeModeTask.perform('5'));
  expect(state()).toEqual(['', 0]);

  save();
  await act(async () => {
    const switching = enterMasqueradeModeTask.perform('5');
    unsavedWork.add();
    await switching;
  });
  expect([...state(), unsavedWork.isEmpty]).toEqual(['5', 1, true]);
});

test('a masquerade does not end over unsaved work', async () => {
  const { app, demo, page } = await startApp({
    at: '/browse/yard',
    mounts,
    prepare: ({ db }) => db.get('users', 1).set({ '_acting-as': '5' }),
  });
  const { exitMasqueradeModeTask } = app.use(Masquerade);
  const state = () => ({ actingAs: demo.db.get('users', 1).text('_acting-as'), reloads: page.reloadCount });

  const save = app.use(UnsavedWork).add();
  await act(async () => exitMasqueradeModeTask.perform());
  expect(state()).toEqual({ actingAs: '5', reloads: 0 });
  expect(flashTexts(app)).toContain('Save or discard your changes first.');

  save();
  await act(async () => exitMasqueradeModeTask.perform());
  expect(state()).toEqual({ actingAs: '', reloads: 1 });
});

test('a masquerade whose response got lost does not leave the old page at work', async () => {
  const { app, demo, page } = await startApp({ at: '/browse/yard', mounts });
  demo.faults.add({ path: '/masquerade', drop: 'response', times: 1 });

  await act(async () => app.use(Masquerade).enterMasqueradeModeTask.perform('5'));

  expect([demo.db.get('users', 1).text('_acting-as'), page.reloadCount]).toEqual(['5', 1]);
});

test('only "true" and "false" switch version changes', async () => {
  const { app, visit } = await startApp({ at: '/browse/yard', mounts });

  for (const [value, isShowing] of [
    ['true', true],
    ['yes', true],
    ['false', false],
  ] as const) {
    await visit(`/browse/yard?version_changes=${value}`);
    expect(app.use(SessionUser).isShowingVersionChanges).toBe(isShowing);
  }
});
