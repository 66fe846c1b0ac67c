import { spawn } from '@core/tasks/spawn';
import { sleep } from '@core/tasks/waits';
import { autorun } from 'mobx';
import { expect, test } from 'vitest';
import { optionList } from './option-list';

function setUp() {
  const server = { asked: [] as string[], isDown: false };

  const truckers = optionList({}, function* (branchId: string) {
    server.asked.push(branchId);
    yield* sleep(1);
    if (server.isDown) throw new Error('Down');
    return [`trucker of ${branchId}`];
  });

  return { server, truckers };
}

test('loads once for each key, whoever asks and whoever gives up', async () => {
  const { server, truckers } = setUp();

  spawn({}, function* () {
    yield* truckers('1').load();
  }).cancel();

  expect(await truckers('1').load()).toEqual(['trucker of 1']);

  const stop = autorun(() => [truckers('1').value, truckers('2').value]);
  expect(truckers('2').isLoading).toBe(true);
  await expect.poll(() => truckers('2').value).toEqual(['trucker of 2']);
  stop();

  expect(server.asked).toEqual(['1', '2']);
});

test('forgets a load that failed', async () => {
  const { server, truckers } = setUp();

  server.isDown = true;
  await expect(truckers('1').load()).rejects.toThrow('Down');
  expect([truckers('1').isLoading, truckers('1').errors]).toEqual([false, [{ detail: 'Down' }]]);

  server.isDown = false;
  expect(await truckers('1').load()).toHaveLength(1);
});
