import { ServerError } from '@core/errors/server-error';
import { FlowRun } from '@core/tasks/flow-run';
import type { Flow } from '@core/tasks/run';
import { sleep } from '@core/tasks/waits';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { orIfFailed } from './or-if-refused';

beforeEach(() => vi.useFakeTimers());
afterEach(() => vi.useRealTimers());

function* hint(pause: number, failure?: Error): Flow<string> {
  yield* sleep(pause);
  if (failure) throw failure;
  return 'known';
}

test.each([
  ['arrives', hint(100), 'known'],
  ['is refused', hint(100, new ServerError([{ status: '403', detail: 'No' }])), 'nothing'],
  ['fails with a server error', hint(100, new ServerError([{ status: '500', detail: 'Oh' }])), 'nothing'],
  ['never arrives', hint(3_600_000), 'nothing'],
])('the work goes on when a hint %s', async (_, load, expected) => {
  const run = new FlowRun(() => orIfFailed(load, 'nothing'));
  run.begin();

  await vi.advanceTimersByTimeAsync(10_000);
  expect(run.value).toBe(expected);
});

test('an error in our own code still fails', async () => {
  const run = new FlowRun(() => orIfFailed(hint(1, new TypeError('x is undefined')), 'nothing'));
  run.begin();

  await Promise.all([expect(run).rejects.toThrow(TypeError), vi.advanceTimersByTimeAsync(1)]);
});
