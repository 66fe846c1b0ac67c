import { emptyPage, mount } from '@core/router/tree/mount';
import { spawn } from '@core/tasks/spawn';
import { AccessToken } from '@platform/access-token/access-token';
import { storedSessionFor } from '@platform/access-token/stored-session';
import { UnsavedWork } from '@platform/page/unsaved-work';
import { BrowserStorage } from '@platform/storage/browser-storage';
import { act, waitFor } from '@testing-library/react';
import { flashTexts } from '@testing/flash-texts';
import { type AppOptions, startApp } from '@testing/start-app';
import { expect, onTestFinished, test, vi } from 'vitest';
import { Masquerade } from './masquerade';
import { PageUser } from './page-user';

const SESSION = 'ovan-session';
const SWITCH = 'ovan-masquerade-switch';

async function start(options: AppOptions = {}) {
  const started = await startApp({
    as: 'planner',
    at: '/browse/yard',
    mounts: [mount('browse', { yard: emptyPage, shed: emptyPage })],
    ...options,
  });
  const { app, demo, page, router, store } = started;
  const storage = app.use(BrowserStorage);

  /** Stores a value as another tab of this browser would. */
  const elsewhere = (key: string, text: string | null) =>
    act(async () => {
      if (text === null) storage.removeItem(key);
      else storage.setItem(key, text);
      storage.outsideChanges.emit(key);
      await started.networkIdle();
      await router.settled();
    });

  return {
    ...started,
    logOutElsewhere: () => elsewhere(SESSION, null),
    signInElsewhere: (email: string) => elsewhere(SESSION, storedSessionFor(demo.accessTokenFor(email))),
    switchElsewhere: (state: string) => elsewhere(SWITCH, state),
    comeBack: () =>
      act(async () => {
        page.isHidden = true;
        await Promise.resolve();
        page.isHidden = false;
        await started.networkIdle();
      }),
    focusWindow: () =>
      act(async () => {
        window.dispatchEvent(new Event('focus'));
        await started.networkIdle();
      }),
    /** Returns whether the page can still send requests. */
    canSend: () =>
      act(() =>
        store.query('craft', { filter: { id: [String(Math.random())] } }).then(
          () => true,
          () => false,
        ),
      ),
  };
}

test('after a logout in another tab, whoever signs in next begins on Now', async () => {
  const { app, page, router, logOutElsewhere } = await start();

  await logOutElsewhere();

  expect(page.reloadCount).toBe(1);
  expect(router.current?.address).toBe('/login');
  expect(app.use(BrowserStorage).getItem('storage:ui') ?? '').not.toContain('/browse/yard');
});

test('what is typed outlives a logout in another tab, and only its writer goes on with it', async () => {
  const { app, page, router, visit, logOutElsewhere, signInElsewhere, canSend } = await start();
  const discard = app.use(UnsavedWork).add();

  await logOutElsewhere();
  expect(await canSend()).toBe(false);
  expect(flashTexts(app)).toEqual(['Your session has ended.']);

  await signInElsewhere('trucker@example.com');
  expect(await canSend()).toBe(false);

  await signInElsewhere('planner@example.com');
  expect(await canSend()).toBe(true);
  expect(flashTexts(app)).toEqual([]);
  expect(page.reloadCount).toBe(0);

  await signInElsewhere('trucker@example.com');
  discard();
  await visit('/browse/shed');
  await waitFor(() => expect(page.reloadCount).toBe(1));
  expect(router.current?.address).toBe('/login');
});

test('a new token of the same user is taken over without a reload', async () => {
  const { app, demo, page, signInElsewhere, canSend } = await start();
  app.use(AccessToken).value = 'expired';

  await signInElsewhere('planner@example.com');

  expect(app.use(AccessToken).value).toBe(demo.accessTokenFor('planner@example.com'));
  expect(await canSend()).toBe(true);
  expect(page.reloadCount).toBe(0);
});

test('a masquerade in another tab is told before it begins, and nothing is sent until it is clear whose it would be', async () => {
  const { demo, page, router, switchElsewhere, canSend } = await start({ as: 'admin' });

  await switchElsewhere('under way since 9');
  expect(await canSend()).toBe(false);

  // The other tab's change of user was refused.
  await switchElsewhere('9');
  expect(await canSend()).toBe(true);
  expect(page.reloadCount).toBe(0);

  await switchElsewhere('under way since 10');
  demo.db.get('users', 1).set({ '_acting-as': '5' });
  await switchElsewhere('10');
  expect(await canSend()).toBe(false);
  expect(page.reloadCount).toBe(1);
  expect(router.current?.address).toBe('/browse/yard');
});

test('the tab that begins a masquerade tells the others before and after', async () => {
  const { app, demo } = await start({ as: 'admin' });
  const states: (string | null)[] = [];
  const respond = demo.faults.hold({ path: '/masquerade' });

  await act(async () => {
    const entering = app.use(Masquerade).enterMasqueradeModeTask.perform('5');
    await waitFor(() => expect(demo.requests.at(-1)?.address).toContain('/masquerade'));
    states.push(app.use(BrowserStorage).getItem(SWITCH));
    respond();
    await entering;
    states.push(app.use(BrowserStorage).getItem(SWITCH));
  });

  expect(states).toEqual([expect.stringMatching(/^under way/), expect.stringMatching(/^\d/)]);
});

test.each(['comeBack', 'focusWindow'] as const)(
  'a page follows a masquerade that began on another device: %s',
  async (look) => {
    const { demo, page, canSend, [look]: lookAgain } = await start({ as: 'admin' });
    await lookAgain();
    expect(page.reloadCount).toBe(0);

    demo.db.get('users', 1).set({ '_acting-as': '5' });
    await lookAgain();
    expect(page.reloadCount).toBe(1);
    expect(await canSend()).toBe(false);
  },
);

test('a page that is in view all the time notices it within half a minute', async () => {
  vi.useFakeTimers({ shouldAdvanceTime: true, toFake: ['setTimeout', 'clearTimeout'] });
  onTestFinished(() => void vi.useRealTimers());
  const { demo, page } = await start({ as: 'admin' });

  demo.db.get('users', 1).set({ '_acting-as': '5' });
  await act(() => vi.advanceTimersByTimeAsync(30_000));
  await waitFor(() => expect(page.reloadCount).toBe(1));
});

test('a page that was told nothing of a logout does not go on as the one who left', async () => {
  const { app, page, router, comeBack } = await start();
  app.use(BrowserStorage).removeItem(SESSION);

  await comeBack();
  await waitFor(() => expect(page.reloadCount).toBe(1));
  expect(router.current?.address).toBe('/login');
});

test("a colleague's code does not end the masquerade in which they are at work", async () => {
  const { app, demo } = await start();
  demo.db.get('users', 1).set({ '_acting-as': '5' });
  const pageUser = app.use(PageUser);

  const goingOn = spawn(pageUser, () => pageUser.goOnWith(demo.accessTokenFor('admin@example.com')));
  await expect(goingOn).rejects.toThrow("somebody else's code");
  expect(demo.db.get('users', 1).text('_acting-as')).toBe('5');
});
