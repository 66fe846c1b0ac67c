import { NO_RESPONSE, ServerError } from '@core/errors/server-error';
import { App } from '@core/services/app';
import { Owner } from '@core/services/owner';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { sleep } from '@core/tasks/waits';
import { IdleDetector } from '@platform/idle/idle-detector';
import { Page } from '@platform/page/page';
import { afterEach, expect, test, vi } from 'vitest';
import { poll } from './poll';
import { PollGate } from './poll-gate';

afterEach(() => vi.useRealTimers());

test('skips passes while the gate is closed, goes on after outages, and ends at the third refusal in a row', async () => {
  vi.useFakeTimers();
  const owner = new Owner(new App());
  const isSafe = vi.spyOn(owner.use(PollGate), 'isSafeToPoll', 'get').mockReturnValue(false);
  const statuses = ['403', '403', '200', '503', NO_RESPONSE, '401', '403', '403', '403', '200'];

  const loop = poll(owner, { every: 1000 }, function* () {
    const status = statuses.shift();
    if (status !== '200') throw new ServerError([{ status, detail: 'No' }]);
  });
  loop.wait(() => undefined);

  await vi.advanceTimersByTimeAsync(5000);
  expect(statuses).toHaveLength(10);

  isSafe.mockReturnValue(true);
  await vi.advanceTimersByTimeAsync(12_000);
  expect([statuses, loop.error]).toMatchObject([['200'], { status: '403' }]);
});

test('is up to date as soon as the user returns, and not only after the next pause', async () => {
  vi.useFakeTimers();
  const owner = new Owner(new App());
  const isSafe = vi.spyOn(owner.use(PollGate), 'isSafeToPoll', 'get').mockReturnValue(false);
  const passes: string[] = [];
  let isHidden = true;
  const options = { alone: {}, inHiddenTab: { isGated: () => isHidden }, shared: { sharedAs: 'board' } };
  const loops = Object.entries(options).map(([name, each]) =>
    poll(owner, { every: 1000, ...each }, function* () {
      passes.push(name);
    }),
  );

  await vi.advanceTimersByTimeAsync(3500);
  expect(passes).toEqual([]);
  isSafe.mockReturnValue(true);
  isHidden = false;
  owner.use(IdleDetector).returnCount += 1;
  await vi.advanceTimersByTimeAsync(0);
  expect(passes.toSorted()).toEqual(['alone', 'inHiddenTab', 'shared']);

  await vi.advanceTimersByTimeAsync(1000);
  expect(passes).toHaveLength(6);
  for (const loop of loops) loop.cancel();
  expect(vi.getTimerCount()).toBe(0);
});

test('a phone that has slept for five minutes is up to date at the first glance', async () => {
  vi.useFakeTimers();
  const owner = new Owner(new App());
  const page = owner.use(Page);
  let passCount = 0;
  const loop = poll(owner, { every: 60_000 }, function* () {
    passCount += 1;
  });
  /** Timers stand still, but the clock goes on. */
  const sleepAndWake = async (milliseconds: number) => {
    page.isHidden = true;
    vi.setSystemTime(Date.now() + milliseconds);
    page.isHidden = false;
    await vi.advanceTimersByTimeAsync(0);
    return passCount;
  };

  expect(await sleepAndWake(20_000)).toBe(0);
  expect(await sleepAndWake(5 * 60_000)).toBe(1);
  expect(await sleepAndWake(20_000)).toBe(1);
  loop.cancel();
  expect(vi.getTimerCount()).toBe(0);
});

test("goes on after the user's reload has cancelled a pass", async () => {
  vi.useFakeTimers();
  const owner = new Owner(new App());
  const load = task(owner, { policy: 'restartable' }, function* (): Flow {
    yield* sleep(500);
  });
  const loop = poll(owner, { every: 1000 }, () => load.perform());

  await vi.advanceTimersByTimeAsync(1200);
  load.start();
  await vi.advanceTimersByTimeAsync(3000);
  expect(load.performCount).toBeGreaterThan(2);
  loop.cancel();
});

test('pauses can grow, and the poll ends after `mostPasses`', async () => {
  vi.useFakeTimers();
  const owner = new Owner(new App());
  const startedAt = Date.now();
  const passes: number[] = [];

  const loop = poll(owner, { every: () => 1000 * (passes.length + 1), mostPasses: 3 }, function* () {
    passes.push(Date.now() - startedAt);
  });
  await vi.advanceTimersByTimeAsync(60_000);

  expect(passes).toEqual([1000, 3000, 6000]);
  expect(loop.isRunning).toBe(false);
});

test('polls with the same name run together, and their timer stops with the last one', async () => {
  vi.useFakeTimers();
  const owner = new Owner(new App());
  const passes: string[] = [];
  const start = (name: string) =>
    poll(owner, { every: 1000, sharedAs: 'board' }, function* () {
      passes.push(name);
    });

  const early = start('early');
  await vi.advanceTimersByTimeAsync(700);
  const late = start('late');
  await vi.advanceTimersByTimeAsync(300);
  expect(passes).toEqual(['early', 'late']);

  early.cancel();
  await vi.advanceTimersByTimeAsync(1000);
  late.cancel();
  expect([passes, vi.getTimerCount()]).toEqual([['early', 'late', 'late'], 0]);
});
