import { spawn } from '@core/tasks/spawn';
import { resolved } from '@core/tasks/waits';
import { startServices } from '@testing/start-services';
import { expect, test } from 'vitest';
import { Store } from '../store/store';
import { IncrementalLoad } from './incremental-load';

test('a load asks for what changed since the last successful one of its subject began', async () => {
  const { app, clock } = await startServices();
  const owner = app.use(Store);
  const incremental = new IncrementalLoad(owner);

  /** Takes a minute, and returns how many minutes back it asked. */
  const load = (subject: string, { force = false, fails = false } = {}) =>
    spawn(owner, () =>
      incremental.load(
        subject,
        ({ 'updated-at-min': since }) => {
          const minutes = since && Math.round((Number(clock.now()) - Date.parse(since)) / 60_000);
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

  // What was deleted has not changed, so only a whole load can tell.
  const minutes = [];
  for (let turn = 0; turn < 11; turn++) minutes.push(await load('a'));
  expect(minutes).toEqual([...Array<number>(9).fill(1), undefined, 1]);

  incremental.forget();
  expect(await load('a')).toBeUndefined();
});
