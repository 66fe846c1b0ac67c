import { ServerError } from '@core/errors/server-error';
import { App } from '@core/services/app';
import { Owner } from '@core/services/owner';
import { FailureReporter } from '@core/tasks/failure-reporter';
import { asPollPass } from '@core/tasks/run';
import { sleep } from '@core/tasks/waits';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { modelTask } from './model-task';

function setUp() {
  const app = new App();
  const report = vi.spyOn(app.use(FailureReporter), 'report').mockReturnValue();
  const server: { loads: number; failure?: Error } = { loads: 0 };

  const parent = modelTask(new Owner(app), { preload: () => 'stored' }, function* () {
    const load = ++server.loads;
    yield* sleep(10);
    if (server.failure) throw server.failure;
    return `branch ${load}`;
  });

  const child = modelTask(new Owner(app), function* () {
    return `sites of ${yield* parent.wait()}`;
  });

  const shown = () => ({
    value: parent.value,
    isLoading: parent.isLoading,
    isRunning: parent.isRunning,
  });

  return { parent, child, server, report, shown };
}

const respond = () => vi.advanceTimersByTimeAsync(10);

beforeEach(() => vi.useFakeTimers());
afterEach(() => vi.useRealTimers());

test('the first visit shows a loading state, the next one the stored record, and a reload the old value', async () => {
  const { parent, shown } = setUp();

  parent.start();
  expect(shown()).toEqual({ value: undefined, isLoading: true, isRunning: true });
  await respond();

  parent.reload();
  expect(shown()).toEqual({ value: 'branch 1', isLoading: false, isRunning: true });
  await respond();

  parent.start();
  expect(shown()).toEqual({ value: 'stored', isLoading: false, isRunning: true });
  await respond();
  expect(shown()).toEqual({ value: 'branch 3', isLoading: false, isRunning: false });
  expect(parent.isLoaded).toBe(true);
});

test('a start can be skipped once, and the value stays', async () => {
  const { parent, server, shown } = setUp();
  parent.start();
  await respond();

  parent.skipNextStart();
  parent.start();
  expect([shown(), server.loads]).toEqual([{ value: 'branch 1', isLoading: false, isRunning: false }, 1]);

  parent.start();
  expect(server.loads).toBe(2);
});

test('a poll waits for a slow load, but a reload by the user restarts it', async () => {
  const { parent, server } = setUp();

  parent.start();
  asPollPass(() => parent.reload());
  await respond();
  expect(parent.value).toBe('branch 1');

  asPollPass(() => parent.reload());
  parent.reload();
  await respond();
  expect([parent.value, server.loads]).toEqual(['branch 3', 3]);
});

test("a child route waits for its parent's load, never cancels it, and restarts it if it was cancelled", async () => {
  const { parent, child, server } = setUp();

  parent.start();
  child.start();
  child.cancelAll();
  expect(parent.isRunning).toBe(true);

  child.start();
  parent.cancelAll();
  parent.start();
  await respond();
  expect(child.value).toBe('sites of branch 2');
  expect(server.loads).toBe(2);

  parent.start();
  parent.cancelAll();
  child.start();
  await respond();
  expect(child.value).toBe('sites of branch 4');
});

test('only the screen shows a refusal, and a retry on a child screen repeats both loads', async () => {
  const { parent, child, server, report } = setUp();
  server.failure = new ServerError([{ status: '503', detail: 'Busy' }]);

  parent.start();
  child.start();
  await respond();
  expect(child.isLoading).toBe(false);
  expect(child.errors).toEqual([{ status: '503', detail: 'Busy' }]);
  expect(report).not.toHaveBeenCalled();

  server.failure = undefined;
  child.retry();
  await respond();
  expect(child.value).toBe('sites of branch 2');
  expect([...child.errors, ...parent.errors]).toEqual([]);

  server.failure = new TypeError('Our own fault');
  parent.start();
  await respond();
  expect(report).toHaveBeenCalledExactlyOnceWith(server.failure);
});
