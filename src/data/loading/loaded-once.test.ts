import { spawn } from '@core/tasks/spawn';
import { sleep } from '@core/tasks/waits';
import { autorun } from 'mobx';
import { expect, test } from 'vitest';
import { LoadedOnce } from './loaded-once';

function setUp() {
  const server = { askedCount: 0, isDown: false };

  const truckers = new LoadedOnce({}, function* () {
    server.askedCount++;
    yield* sleep(1);
    if (server.isDown) throw new Error('Down');
    return ['Hallam'];
  });

  return { server, truckers };
}

test('loads once for all callers, even if one of them is cancelled', async () => {
  const { server, truckers } = setUp();

  spawn({}, function* () {
    yield* truckers.load();
  }).cancel();

  expect([await truckers.load(), await truckers.load()]).toEqual([['Hallam'], ['Hallam']]);
  expect(server.askedCount).toBe(1);
});

test('loads when a view reads it', async () => {
  const { truckers } = setUp();

  const stop = autorun(() => truckers.value);
  expect(truckers.isLoading).toBe(true);
  await expect.poll(() => truckers.value).toEqual(['Hallam']);
  stop();
});

test('loads again after a failure', async () => {
  const { server, truckers } = setUp();

  server.isDown = true;
  await expect(truckers.load()).rejects.toThrow('Down');
  expect(truckers.isLoading).toBe(false);
  expect(truckers.errors).toEqual([{ detail: 'Down' }]);

  server.isDown = false;
  expect(await truckers.load()).toHaveLength(1);
});
