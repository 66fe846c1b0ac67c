import { freezeTime, platformApp, settled } from '@testing/platform-app';
import { expect, test, vi } from 'vitest';
import { Page } from '../page/page';
import { SimulatedShell } from '../shell/simulated/simulated-shell';
import { BackgroundGeolocation } from './background-geolocation';

const upload = { url: 'https://server.test/positions', headers: { Authorization: 'Bearer a' } };

async function launch(shell: SimulatedShell, { app } = platformApp({ shell })) {
  const geolocation = app.use(BackgroundGeolocation);
  await geolocation.ready({
    title: 'Ovan',
    message: 'Sharing your location',
    distanceFilter: 50,
    upload,
    stopOnTerminate: true,
    disableStopDetection: false,
  });
  return geolocation;
}

async function driveThrough(shell: SimulatedShell, ...latitudes: number[]) {
  for (const latitude of latitudes) shell.positions.moveTo(latitude, -87);
  await settled();
}

const delivered = (shell: SimulatedShell) => shell.positions.uploads.map(({ position }) => position.latitude);

test('positions arrive once and in order, through a lost connection and a restart', async () => {
  const shell = new SimulatedShell();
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
  expect(delivered(shell)).toEqual([41.1, 41.2, 41.3, 41.4]);
  expect(second.undeliveredCount).toBe(0);
});

test('a phone that drops the hidden app loses no position, and a full outbox gives up its oldest', async () => {
  const shell = new SimulatedShell();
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
  expect(delivered(shell)).toEqual(Array.from({ length: 4930 }, (_, index) => (index + 100) / 100));
});

test.each([
  [503, 1],
  [401, 1],
  [422, 0],
])('a position that gets %i leaves %i waiting', async (status, waiting) => {
  const shell = new SimulatedShell();
  shell.positions.uploadStatus = status;
  const geolocation = await launch(shell);
  await geolocation.start();

  await driveThrough(shell, 41.1);

  expect(geolocation.undeliveredCount).toBe(waiting);
});

test("one user's positions are never sent for the next", async () => {
  const shell = new SimulatedShell();
  const geolocation = await launch(shell);
  await geolocation.start();
  shell.setConnected(false);
  await driveThrough(shell, 41.1);

  await geolocation.reset();

  expect((await launch(shell)).undeliveredCount).toBe(0);
  expect(shell.positions.watching).toBeNull();
});

test('changes take turns: a running watch takes new settings, and a stop has the last word', async () => {
  const shell = new SimulatedShell();
  const geolocation = await launch(shell);

  await Promise.all([
    geolocation.start(),
    geolocation.start(),
    geolocation.setConfig({ disableStopDetection: true, stopOnTerminate: false }),
  ]);
  expect(shell.positions.watching).toMatchObject({ distanceFilter: 0, uploadWhileClosed: upload });

  await Promise.all([geolocation.stop(), geolocation.start(), geolocation.stop()]);
  expect(geolocation.isEnabled).toBe(false);
  expect(shell.positions.watching).toBeNull();
});

test('a start without permission fails and leaves it off', async () => {
  const shell = new SimulatedShell();
  shell.positions.permission = 'Denied';
  const geolocation = await launch(shell);

  await expect(geolocation.start()).rejects.toThrow('denied');
  expect(geolocation.isEnabled).toBe(false);
});

test('a phone stops moving after five minutes in one place, however its positions wander', async () => {
  freezeTime();
  const shell = new SimulatedShell();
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
