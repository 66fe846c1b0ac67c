import { freezeTime, platformApp, settled } from '@testing/platform-app';
import { expect, test, vi } from 'vitest';
import { NewVersion } from './new-version';

test('only another version in the file counts as new, and a failed check does not end the watch', async () => {
  freezeTime(new Date(1000));
  const { app, internet, page } = platformApp({
    configuration: { newVersion: { versionFileName: 'VERSION.txt', firstCheckInterval: 60_000 } },
  });
  page.address = 'https://client.test/app/#/now';
  const watcher = app.use(NewVersion);
  watcher.start();

  async function isNewAfter(respond: typeof internet.respond) {
    internet.respond = respond;
    await vi.advanceTimersByTimeAsync(60_000);
    await settled();
    return watcher.isNewVersionAvailable;
  }

  expect(await isNewAfter(() => new Response('2024.12.12+20c48c5a\n'))).toBe(false);
  expect(await isNewAfter(() => new Response('<!doctype html>'))).toBe(false);
  expect(await isNewAfter(() => new Response('Gone', { status: 404 }))).toBe(false);
  expect(await isNewAfter(() => Promise.reject(new TypeError('Offline')))).toBe(false);
  expect(await isNewAfter(() => new Response('2025.01.02+0badf00d'))).toBe(true);
  expect(internet.requests[0]?.address).toBe('https://client.test/app/VERSION.txt?_=61000');

  watcher.ignoredVersions = ['2025.01.02+0badf00d'];
  expect(watcher.isNewVersionAvailable).toBe(false);
});
