import { Router } from '@core/router/router';
import { emptyPage, mount } from '@core/router/tree/mount';
import { App } from '@core/services/app';
import { sleep } from '@core/tasks/waits';
import { toTheEnd } from '@data/persistence/to-the-end';
import { FlashMessages } from '@platform/flash/flash-messages';
import { IdleDetector } from '@platform/idle/idle-detector';
import { provideStandIns } from '@platform/provide-stand-ins';
import { SessionUser } from '@session/user/session-user';
import { flashTexts } from '@testing/flash-texts';
import { expect, onTestFinished, test, vi } from 'vitest';
import { provideClient } from '../provide-client';
import { NewDay } from './new-day';

const HOUR_MS = 3_600_000;

/** A page that has been open since the evening. */
async function openedInTheEvening() {
  vi.useFakeTimers({ now: new Date('2024-06-03T22:00') });
  const app = new App();
  onTestFinished(() => {
    app.destroy();
    vi.useRealTimers();
    vi.unstubAllGlobals();
  });
  const { page, internet } = provideStandIns(app);
  internet.respond = () => new Response('');
  vi.stubGlobal('fetch', (address: string) => internet.fetch(address));
  provideClient(app, { address: '/one', mounts: [mount('', { one: emptyPage, two: emptyPage })] });

  app.use(Router).start();
  app.use(NewDay).start();

  const pass = (hours: number) => vi.advanceTimersByTimeAsync(hours * HOUR_MS);
  const leave = async () => {
    app.use(Router).visit('/two');
    await vi.advanceTimersByTimeAsync(10);
  };
  await pass(1);
  return { app, page, internet, pass, leave };
}

test('a page that was left open starts anew with the day, once its server is there', async () => {
  const { app, page, internet, pass } = await openedInTheEvening();
  app.use(IdleDetector).isUserIdle = true;
  // A driver has written in the evening. Without the reload, a second screen would show yesterday's check-ins in the morning.
  app.use(FlashMessages).add({ type: 'comment', message: 'I am ill', sticky: true });

  // The page can be loaded, but the server is down. On a phone the page always can, because it is stored there.
  internet.respond = (address) => new Response('', { status: address.includes('/v1/') ? 502 : 200 });
  await pass(5);
  expect(page.reloadCount).toBe(0);
  // Many pages are open overnight, and each of them asks the server. So they must not ask often.
  const triesInAnHour = internet.requests.filter(({ address }) => address.includes('/v1/')).length / 4;
  expect(triesInAnHour).toBeLessThan(80);

  internet.respond = () => new Response('');
  await pass(5);
  expect(page.reloadCount).toBe(1);
});

test('who wakes their computer in the morning finds the new day', async () => {
  const { page, pass } = await openedInTheEvening();

  vi.setSystemTime(new Date('2024-06-04T07:00'));
  await pass(0.01);
  expect(page.reloadCount).toBe(1);
});

test('a computer that wakes before its network does shows the new day all the same', async () => {
  const { app, page, internet, pass } = await openedInTheEvening();
  internet.respond = () => Promise.reject(new TypeError('Offline'));

  vi.setSystemTime(new Date('2024-06-04T07:00'));
  await pass(0.005);
  expect([page.reloadCount, flashTexts(app)]).toEqual([0, []]);

  internet.respond = () => new Response('');
  await pass(0.005);
  expect(page.reloadCount).toBe(1);
});

test('a change of screen does not give up the page for one that may not come', async () => {
  const { page, internet, pass, leave } = await openedInTheEvening();
  await pass(8);

  internet.respond = () => Promise.reject(new TypeError('Offline'));
  await leave();
  expect(page.reloadCount).toBe(0);
});

test('a link that is pressed while the server is looked for still leads on', async () => {
  const { app, page, internet, pass, leave } = await openedInTheEvening();
  const router = app.use(Router);
  await pass(8);

  let respond = () => {};
  internet.respond = () => new Promise<Response>((resolve) => (respond = () => resolve(new Response(''))));
  await leave();
  let showPage = () => {};
  const arrival = new Promise<void>((resolve) => (showPage = resolve));
  router.addGate(() => arrival);
  router.visit('/one');
  await pass(0);
  respond();
  await vi.advanceTimersByTimeAsync(10);
  expect(page.reloadCount).toBe(0);

  internet.respond = () => new Response('');
  showPage();
  await vi.advanceTimersByTimeAsync(10);
  expect([page.reloadCount, router.current?.path]).toEqual([1, '/one']);
});

test('who is at work keeps the page, is told, and gets the new day with the next screen', async () => {
  const { app, page, pass, leave } = await openedInTheEvening();
  await leave();
  expect([page.reloadCount, flashTexts(app)]).toEqual([0, []]);

  await pass(8);
  expect([page.reloadCount, flashTexts(app)]).toEqual([0, ['This page may still show the day before.']]);

  app.use(Router).visit('/one');
  await pass(0.01);
  expect(page.reloadCount).toBe(1);
});

test('work that must not end half-way is not cut off', async () => {
  const { app, page, pass, leave } = await openedInTheEvening();
  app.use(IdleDetector).isUserIdle = true;
  toTheEnd(app.use(Router), () => sleep(9 * HOUR_MS)).wait(() => undefined);

  await pass(8);
  await leave();
  expect(page.reloadCount).toBe(0);

  await pass(2);
  expect(page.reloadCount).toBe(1);
});

test.each([
  ['phone is left alone, since its day turns by itself', 'coarse', false],
  ['laptop shows the new day, however low its window is', 'fine', true],
])("a driver's %s", async (_, pointer, isNewDay) => {
  vi.spyOn(window, 'matchMedia').mockImplementation(
    (query) => ({ matches: query === `(pointer: ${pointer})` }) as MediaQueryList,
  );
  const { app, page, pass, leave } = await openedInTheEvening();
  app.use(SessionUser).isDriver = true;
  Object.assign(page, { width: 844, height: 390 });
  app.use(IdleDetector).isUserIdle = true;

  await pass(8);
  await leave();
  expect({ isNewDay: page.reloadCount > 0, notices: flashTexts(app) }).toEqual({ isNewDay, notices: [] });
});
