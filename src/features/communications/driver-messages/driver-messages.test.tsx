import { PollGate } from '@data/polling/poll-gate';
import { DEMO_USERS } from '@demo/demo-users';
import { addMinutes } from '@lib/dates/instant';
import { FlashMessages } from '@platform/flash/flash-messages';
import { IdleDetector } from '@platform/idle/idle-detector';
import { SoundPlayer } from '@platform/sounds/sound-player';
import { LocalSettings } from '@platform/storage/local-settings';
import { TitleBar } from '@session/layout/title-bar';
import { screen } from '@testing-library/react';
import { startPiece } from '@testing/start-piece';
import { startSession } from '@testing/start-session';
import { expect, onTestFinished, test, vi } from 'vitest';
import { DriverMessages } from './driver-messages';
import { DriverMessagesCard } from './driver-messages-card';

const driver = DEMO_USERS.driver.id;

test('a watched driver’s new message gives one notice, and what was there before gives none', async () => {
  const { app, demo, networkIdle, clock } = await startSession({ as: 'operations' });
  const { db } = demo;
  const { calendar } = db;
  const [day] = db
    .all('trucker-shift-sets')
    .filter((each) => each.one('driver')?.id === String(driver) && each.text('start-on') === calendar.day(0));
  const write = (body: string) =>
    db.add('comments', { commentable: day, body, 'created-by': driver, 'created-at': calendar.now });
  write('Loaded');

  const watch = app.use(DriverMessages);
  const shown = () => app.use(FlashMessages).queue.map(({ message }) => message);
  watch.toggleShouldNotifyWithSound();
  expect(watch.shouldNotify).toBe(true);

  watch.watch([String(driver)]);
  await expect.poll(() => watch.messages.map(({ body }) => body)).toContain('Loaded');
  expect(shown()).toEqual([]);

  const lastCheckedAt = () => app.use(LocalSettings).getSetting('driverMessages', 'lastCheckedAt');
  const checkedBefore = lastCheckedAt();
  // The server's responses tell the time to the second.
  clock.advance(1000);
  write('Flat tyre');
  for (let pass = 0; pass < 2; pass++) {
    // A new choice starts a poll at once.
    watch.narrowTo([]);
    await networkIdle();
    await expect.poll(shown).toEqual(['Flat tyre']);
  }

  // If the page reloads now, it does not repeat the message.
  const checkedAt = lastCheckedAt();
  expect(checkedAt).not.toBe(checkedBefore);

  // While nobody is there, nothing counts as read, even if Driver Day Status has shown it for a few seconds.
  app.use(IdleDetector).isUserIdle = true;
  await watch.loadTask.perform();
  expect(lastCheckedAt()).toBe(checkedAt);

  expect(watch.unseen.length).toBeGreaterThan(0);
  watch.markAllAsSeen();
  expect(watch.unseen).toEqual([]);
});

test('whoever opens the client in the morning is told what a driver wrote in the evening, until they close the notice', async () => {
  const { app, demo } = await startSession({ as: 'operations' });
  const { db } = demo;
  const commentable = db.all('trucker-shift-sets').find((day) => day.one('driver')?.id === String(driver));
  const minutesAgo = (minutes: number) => addMinutes(db.calendar.now, -minutes).toISOString();
  const write = (body: string, minutes: number) =>
    db.add('comments', { commentable, body, 'created-by': driver, 'created-at': minutesAgo(minutes) });
  write('Done for today', 7);
  write('I am ill', 3);

  const stored = { drivers: [driver], shouldNotify: true, lastCheckedAt: minutesAgo(5) };
  for (const [key, value] of Object.entries(stored))
    app.use(LocalSettings).setSetting('driverMessages', key, value);
  app.use(DriverMessages).watchTask.start();
  await expect
    .poll(() => app.use(FlashMessages).queue.map(({ message }) => message))
    .toEqual([expect.stringMatching(/^New messages:\n[^\n]*: I am ill$/)]);

  // If the page reloads before that, the message is new again.
  const lastCheckedAt = () => app.use(LocalSettings).getSetting('driverMessages', 'lastCheckedAt');
  expect(lastCheckedAt()).toBe(stored.lastCheckedAt);
  app.use(FlashMessages).queue[0]?.close();
  await app.use(DriverMessages).loadTask.perform();
  expect(lastCheckedAt()).not.toBe(stored.lastCheckedAt);
});

test.each([
  ['after the last look', 0],
  ['shortly before the last look, which did not know the assignment yet', 50_000],
])('a driver who answers a new assignment %s gives a notice, too', async (_, age) => {
  const { app, demo, networkIdle, clock } = await startSession({ as: 'operations' });
  const { db } = demo;
  const tomorrows = db
    .all('trucker-shift-sets')
    .find((day) => day.one('driver')?.id === String(driver) && day.text('start-on') === db.calendar.day(1));
  const shifts = tomorrows?.many('tender-job-schedule-shifts') ?? [];
  for (const shift of shifts) shift.set({ 'trucker-shift-set': null });

  const watch = app.use(DriverMessages);
  watch.toggleShouldNotify();
  watch.watch([String(driver)]);
  await expect.poll(() => watch.lastUpdatedAt).toBeDefined();

  clock.advance(30_000);
  const commentable = db.add('trucker-shift-sets', {});
  for (const shift of shifts) shift.set({ 'trucker-shift-set': commentable });
  const writtenAt = new Date(Date.parse(db.calendar.now) - age).toISOString();
  db.add('comments', { commentable, body: 'I am ill', 'created-by': driver, 'created-at': writtenAt });
  watch.narrowTo([]);
  await networkIdle();
  await expect.poll(() => app.use(FlashMessages).queue.map(({ message }) => message)).toEqual(['I am ill']);
});

test.each([
  ['to come', 1],
  ['before the weekend', -3],
])("a message on the driver's day %s is not missed", async (_, inDays) => {
  const { app, demo } = await startSession({ as: 'operations' });
  const { db } = demo;
  const commentable = db
    .all('trucker-shift-sets')
    .find(
      (day) => day.one('driver')?.id === String(driver) && day.text('start-on') === db.calendar.day(inDays),
    );
  db.add('comments', { commentable, body: 'No truck on Monday', 'created-by': driver });

  const watch = app.use(DriverMessages);
  watch.watch([String(driver)]);
  await expect.poll(() => watch.messages.map(({ body }) => body)).toContain('No truck on Monday');
});

test('the tab counts new messages only until the user looks at them', async () => {
  const { app, demo, show } = await startPiece({ as: 'operations' });
  const { db } = demo;
  const commentable = db.all('trucker-shift-sets').find((day) => day.one('driver')?.id === String(driver));
  const watch = app.use(DriverMessages);
  watch.toggleShouldNotify();
  watch.watch([String(driver)]);
  await expect.poll(() => watch.lastUpdatedAt).toBeDefined();

  db.add('comments', { commentable, body: 'Flat tyre', 'created-by': driver, 'created-at': db.calendar.now });
  watch.narrowTo([]);
  await expect.poll(() => app.use(TitleBar).tabNotice).toBe('1 NEW');

  show(<DriverMessagesCard />);
  await screen.findByText('Flat tyre');
  expect(app.use(TitleBar).tabNotice).toBeNull();
});

test('a dispatcher who waits elsewhere for the sound hears each message once, and finds all of them in one notice', async () => {
  vi.useFakeTimers({ shouldAdvanceTime: true, toFake: ['setTimeout', 'clearTimeout'] });
  onTestFinished(() => void vi.useRealTimers());
  const { app, demo, networkIdle } = await startSession({ as: 'operations' });
  const { db } = demo;
  const commentable = db.all('trucker-shift-sets').find((day) => day.one('driver')?.id === String(driver));
  const idleDetector = app.use(IdleDetector);
  vi.spyOn(app.use(PollGate), 'isSafeToPoll', 'get').mockImplementation(() => !idleDetector.isUserIdle);
  const played = vi.spyOn(app.use(SoundPlayer), 'play');
  const watch = app.use(DriverMessages);
  const write = async (body: string) => {
    db.add('comments', { commentable, body, 'created-by': driver, 'created-at': db.calendar.now });
    await vi.advanceTimersByTimeAsync(watch.pollFrequency);
    await networkIdle();
  };
  const shown = () => app.use(FlashMessages).queue.map(({ message }) => message);
  watch.toggleShouldNotify();
  watch.watch([String(driver)]);
  await expect.poll(() => watch.lastUpdatedAt).toBeDefined();

  idleDetector.isUserIdle = true;
  await write('Loaded');
  expect(shown()).toEqual([]);

  idleDetector.isUserIdle = false;
  watch.toggleShouldNotifyWithSound();
  await write('At the plant');
  idleDetector.isUserIdle = true;
  played.mockClear();
  await write('Flat tyre');
  await write('Tyre is fixed');
  expect(shown()).toEqual([expect.stringMatching(/^New messages:\n.*: Flat tyre\n.*: Tyre is fixed$/)]);
  expect(played).toHaveBeenCalledTimes(2);

  // Another tab of the same browser, which the user has opened since.
  app.use(LocalSettings).setSetting('driverMessages', 'lastUsedTab', 'other');
  await write('Done');
  expect(played).toHaveBeenCalledTimes(2);
});

test('messages come although the drivers cannot be read by themselves', async () => {
  const { app, demo, show } = await startPiece({ as: 'operations' });
  show(<DriverMessagesCard />);

  demo.faults.add({ method: 'GET', path: '/v1/users', status: 403 });
  app.use(DriverMessages).watch([String(driver)]);
  await screen.findByText(/^Last checked/);
  expect(screen.queryByText('The messages could not be checked')).toBeNull();
});

test('messages that cannot be loaded say so, and are asked for again', async () => {
  const { app, demo, show, user } = await startPiece({ as: 'operations' });
  show(<DriverMessagesCard />);

  demo.faults.add({ path: '/v1/trucker-shift-sets', drop: true, times: 1 });
  app.use(DriverMessages).watch([String(driver)]);
  await screen.findByText('The messages could not be checked');

  await user.click(screen.getByRole('button', { name: 'Try again' }));
  await screen.findByText(/^Last checked/);
  expect(screen.queryByText('The messages could not be checked')).toBeNull();
});
