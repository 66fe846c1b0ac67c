import { freezeTime, platformApp, settled } from '@testing/platform-app';
import { expect, test, vi } from 'vitest';
import { Page } from '../page/page';
import type { SimulatedLocation } from '../shell/simulated/simulated-location';
import { SimulatedShell } from '../shell/simulated/simulated-shell';
import { GoogleTranslate } from '../translation/google-translate';
import { Translator } from '../translation/translator';
import { BackgroundGeolocation } from './background-geolocation';
import type { Position } from './position-source';

/** A phone whose server responds to every request with the same status. */
function phone(status = 201) {
  const shell = new SimulatedShell();
  const delivered: number[] = [];

  shell.respond = async (_url, { body }) => {
    if (status < 300) delivered.push((JSON.parse(body as string) as Position).latitude);
    return new Response(null, { status });
  };
  return { shell, delivered };
}

async function launch(shell: SimulatedShell, { app } = platformApp({ shell })) {
  const geolocation = app.use(BackgroundGeolocation);
  await geolocation.ready({
    title: 'Ovan',
    message: 'Sharing your location',
    distanceFilter: 25,
    upload: () => ({ url: 'https://server.test/positions', headers: {} }),
  });
  await shell.positions.requestPermission();
  return geolocation;
}

async function driveThrough(shell: SimulatedShell, ...latitudes: number[]) {
  for (const latitude of latitudes) shell.location.moveTo(latitude, -87);
  await settled();
}

test('positions arrive once and in order, through a lost connection and a restart', async () => {
  const { shell, delivered } = phone();
  const first = await launch(shell);
  await first.start();
  await driveThrough(shell, 41.1, 41.2);

  shell.setConnected(false);
  await driveThrough(shell, 41.3, 41.4);
  await first.stop();

  const second = await launch(shell);
  expect(second.undeliveredCount).toBe(2);
  await expect(second.sync()).rejects.toThrow('no connection');

  shell.setConnected(true);
  await Promise.all([second.sync(), second.sync()]);
  expect(delivered).toEqual([41.1, 41.2, 41.3, 41.4]);
  expect(second.undeliveredCount).toBe(0);
});

test('a phone that drops the hidden app loses no position, and a full outbox gives up its oldest', async () => {
  const { shell, delivered } = phone();
  const platform = platformApp({ shell });
  const first = await launch(shell, platform);
  await first.start();
  shell.setConnected(false);

  await driveThrough(shell, ...Array.from({ length: 5030 }, (_, index) => index / 100));
  platform.app.use(Page).isHidden = true;
  await settled();

  const second = await launch(shell);
  expect(second.undeliveredCount).toBe(4930);

  shell.setConnected(true);
  await second.sync();
  expect(delivered).toEqual(Array.from({ length: 4930 }, (_, index) => (index + 100) / 100));
});

test.each([
  [503, 1],
  [401, 1],
  [422, 0],
])('a position that gets %i leaves %i waiting', async (status, waiting) => {
  const { shell } = phone(status);
  const geolocation = await launch(shell);
  await geolocation.start();

  await driveThrough(shell, 41.1);

  expect(geolocation.undeliveredCount).toBe(waiting);
});

test("one user's positions are never sent for the next", async () => {
  const { shell } = phone();
  const geolocation = await launch(shell);
  await geolocation.start();
  shell.setConnected(false);
  await driveThrough(shell, 41.1);

  await geolocation.reset();

  expect((await launch(shell)).undeliveredCount).toBe(0);
  expect(shell.location.watching).toBeNull();
});

test('changes take turns, so that a stop has the last word', async () => {
  const { shell } = phone();
  const geolocation = await launch(shell);

  await Promise.all([geolocation.start(), geolocation.start(), geolocation.setDistanceFilter(0)]);
  expect(shell.location.watching).toMatchObject({ distanceFilter: 0 });

  await Promise.all([geolocation.stop(), geolocation.start(), geolocation.stop()]);
  expect(geolocation.isEnabled).toBe(false);
  expect(shell.location.watching).toBeNull();
});

test.each<[string, Partial<SimulatedLocation>]>([
  ['permission', { permission: 'Denied' }],
  ['location services', { isOn: false }],
])('a start without %s fails and leaves it off, until another succeeds', async (_, missing) => {
  const { shell } = phone();
  const geolocation = await launch(shell);

  Object.assign(shell.location, missing);
  await expect(geolocation.start()).rejects.toThrow();
  expect([geolocation.isEnabled, shell.location.watching]).toEqual([false, null]);

  Object.assign(shell.location, { permission: 'Always', isOn: true });
  await geolocation.start();
  expect(shell.location.watching).not.toBeNull();
});

test('with another app in front a running watch is left alone, and takes its new settings afterwards', async () => {
  const { shell } = phone();
  const platform = platformApp({ shell });
  const geolocation = await launch(shell, platform);
  await geolocation.start();

  platform.page.isHidden = true;
  await geolocation.setDistanceFilter(0);
  expect(shell.location.watching).toMatchObject({ distanceFilter: 25 });

  platform.page.isHidden = false;
  await expect.poll(() => shell.location.watching).toMatchObject({ distanceFilter: 0 });
  expect(geolocation.isEnabled).toBe(true);
});

test('a watch that the phone ends is over, and is told', async () => {
  const { shell } = phone();
  const geolocation = await launch(shell);
  const onEnd = vi.fn();
  geolocation.ends.add(onEnd);
  await geolocation.start();

  shell.location.revoke();
  await expect.poll(() => onEnd).toHaveBeenCalledOnce();
  expect(geolocation.isEnabled).toBe(false);
});

test('a phone stops moving after five minutes in one place, however its positions wander', async () => {
  freezeTime();
  const { shell } = phone();
  const geolocation = await launch(shell);
  await geolocation.start();

  await driveThrough(shell, 41, 41.01);
  expect(geolocation.motion.isMoving).toBe(true);

  vi.advanceTimersByTime(4 * 60_000);
  await driveThrough(shell, 41.0101);
  vi.advanceTimersByTime(60_000);
  expect(geolocation.motion.isMoving).toBe(false);
  expect(geolocation.motion.isMovingChangedAt).toEqual(new Date('2026-06-01T08:05:00Z'));
});

test('what the phone shows while it watches is in the language of the user', async () => {
  const { shell } = phone();
  const platform = platformApp({ shell });
  platform.app.use(Translator).phrases = { 'Sharing your location': 'Compartiendo tu ubicación' };
  platform.app.use(GoogleTranslate).changeLocale('es');

  await (await launch(shell, platform)).start();

  expect(shell.location.watching).toMatchObject({
    backgroundTitle: 'Ovan',
    backgroundMessage: 'Compartiendo tu ubicación',
  });
});
