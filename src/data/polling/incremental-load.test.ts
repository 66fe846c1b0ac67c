import { spawn } from '@core/tasks/spawn';
import { fromPromise, resolved } from '@core/tasks/waits';
import { freezeTime, platformApp } from '@testing/platform-app';
import { startServices } from '@testing/start-services';
import { expect, test, vi } from 'vitest';
import { Server } from '../server/server';
import { ServerFetch } from '../server/server-fetch';
import { Store } from '../store/store';
import { IncrementalLoad } from './incremental-load';

test('a load asks for changes since the start of the last successful load', async () => {
  const { app, clock } = await startServices();
  const owner = app.use(Store);
  const incremental = new IncrementalLoad(owner);

  /**
   * Runs a load that takes a minute. Returns how many minutes of changes it has asked for, without the two minutes of overlap.
   */
  const load = (subject: string, { force = false, fails = false } = {}) =>
    spawn(owner, () =>
      incremental.load(
        subject,
        ({ 'updated-at-min': since }) => {
          const minutes = since && Math.round((Number(clock.now()) - Date.parse(since)) / 60_000) - 2;
          clock.advance(60_000);
          if (fails) throw new Error('Dropped');

          return resolved(minutes);
        },
        { force },
      ),
    );

  expect(await load('a')).toBeUndefined();
  expect(await load('a')).toBe(1);
  await expect(load('a', { fails: true })).rejects.toThrow('Dropped');
  expect(await load('a')).toBe(2);
  expect(await load('a', { force: true })).toBeUndefined();
  expect(await load('b')).toBeUndefined();
  expect(await load('a')).toBeUndefined();

  // A deleted record is not among the changes, so only a full load notices it.
  const minutes = [];
  for (let turn = 0; turn < 11; turn++) minutes.push(await load('a'));
  expect(minutes).toEqual([...Array<number>(9).fill(1), undefined, 1]);

  incremental.forget();
  expect(await load('a')).toBeUndefined();
});

test("it uses the server's clock, even if the device's clock is corrected meanwhile", async () => {
  freezeTime(new Date('2026-06-01T06:00:00Z'));
  const { app } = platformApp();
  const headers = { Date: 'Mon, 01 Jun 2026 08:00:00 GMT' };
  app.provide(ServerFetch, () =>
    Object.assign(new ServerFetch(app), { fetch: async () => new Response('{}', { headers }) }),
  );
  const incremental = new IncrementalLoad(app.use(Store));
  const load = () =>
    spawn(app.use(Store), () =>
      incremental.load('a', function* (changes) {
        yield* fromPromise(() => app.use(Server).send({ path: '/v1/users/me' }));
        return changes;
      }),
    );
  const changes = { 'updated-at-min': '2026-06-01T07:58:00.000Z' };

  await load();
  expect(await load()).toEqual(changes);

  incremental.forget();
  await load();
  vi.setSystemTime(new Date('2026-06-01T08:00:00Z'));
  await load();
  expect(await load()).toEqual(changes);
});
