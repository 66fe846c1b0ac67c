import { ServerError } from '@core/errors/server-error';
import { tracked } from '@core/reactive/tracked';
import { App } from '@core/services/app';
import { Owner } from '@core/services/owner';
import { autorun } from 'mobx';
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest';
import { Cancellation } from './cancellation';
import { capturedErrors } from './captured-errors';
import { computedTask } from './computed-task';
import { FailureReporter } from './failure-reporter';
import { type Flow, outliving, unlinked } from './run';
import { spawn } from './spawn';
import { type TaskOptions, task } from './task';
import { all, allSettled, fromPromise, race, sleep, waitAtLeast, waitUntil } from './waits';

class Yard extends Owner {
  @tracked accessor trucks = 0;
}

function setUp() {
  const app = new App();
  const report = vi.spyOn(app.use(FailureReporter), 'report').mockReturnValue();

  return { owner: new Yard(app), report, log: [] as unknown[] };
}

const pass = (milliseconds = 0) => vi.advanceTimersByTimeAsync(milliseconds);
const refusal = (status: string) => new ServerError([{ status, detail: `Refused with ${status}` }]);

function* after<T>(milliseconds: number, result: T): Flow<T> {
  yield* sleep(milliseconds);
  if (result instanceof Error) throw result;
  return result;
}

beforeEach(() => vi.useFakeTimers());
afterEach(() => vi.useRealTimers());

describe('policies', () => {
  test.each<[TaskOptions, string]>([
    [{}, '+a +b +c -a -b -c'],
    [{ policy: 'restartable' }, '+a +b +c -c'],
    [{ policy: 'restartable', maxConcurrency: 2 }, '+a +b +c -b -c'],
    [{ policy: 'drop' }, '+a -a'],
    [{ policy: 'enqueue' }, '+a -a +b -b +c -c'],
    [{ policy: 'enqueue', maxConcurrency: 2 }, '+a +b -a +c -b -c'],
    [{ policy: 'keepLatest' }, '+a -a +c -c'],
  ])('%j runs %s', async (options, expected) => {
    const { owner, log } = setUp();
    const haul = task(owner, options, function* (load: string) {
      log.push(`+${load}`);
      yield* sleep(10);
      log.push(`-${load}`);
      return load;
    });

    for (const load of 'abc') haul.start(load);
    expect(haul.isRunning).toBe(true);
    await pass(100);

    expect(log.join(' ')).toBe(expected);
    expect([haul.isRunning, haul.performCount, haul.last?.value]).toEqual([false, 3, expected.at(-1)]);
  });

  test('a task can restart itself', async () => {
    const { owner, log } = setUp();
    const count = task(owner, { policy: 'restartable' }, function* (left: number): Flow {
      log.push(left);
      yield* sleep(10);
      if (left > 0) yield* count.perform(left - 1);
      log.push(`end ${left}`);
    });

    count.start(2);
    await pass(100);

    expect(log).toEqual([2, 1, 0, 'end 0']);
  });
});

describe('cancelling', () => {
  test('skips catch, runs finally, stops children and aborts reads, but not unlinked work', async () => {
    const { owner, log, report } = setUp();
    const read = task(owner, function* () {
      yield* fromPromise(
        (signal) => new Promise(() => signal.addEventListener('abort', () => log.push('aborted'))),
      );
    });
    const save = task(owner, function* () {
      log.push(yield* after(10, 'saved'));
    });

    const run = spawn(owner, function* () {
      try {
        yield* all([read.perform(), save.performUnlinked()]);
        log.push('resumed');
      } catch {
        log.push('caught');
      } finally {
        log.push('finally');
      }
    });

    run.cancel();
    await pass(100);

    expect(log).toEqual(['aborted', 'finally', 'saved']);
    await expect(run).rejects.toBeInstanceOf(Cancellation);
    expect(report).not.toHaveBeenCalled();
  });

  test('a body may return the run that it starts, which is cancelled with it', async () => {
    const { owner } = setUp();
    const load = task(owner, (text: string) => after(10, text));
    const search = task(owner, { policy: 'restartable' }, (text: string) => load.perform(text));

    const first = search.perform('el');
    const second = search.perform('elm');
    expect(load.runs).toHaveLength(1);

    await pass(10);
    expect([first.isCancelled, second.value]).toEqual([true, 'elm']);
  });

  test('a waiter does not cancel what it did not start, but is cancelled with it', () => {
    const { owner } = setUp();
    const shared = sleep(10);
    const [first, second] = [1, 2].map(() =>
      spawn(owner, function* () {
        yield* shared;
      }),
    );

    first?.cancel();
    expect(shared.isRunning).toBe(true);

    shared.cancel();
    expect(second?.state).toBe('cancelled');
  });

  test('queued runs never begin once their parent or their owner has gone', async () => {
    const { owner, log } = setUp();
    const haul = task(owner, { policy: 'enqueue' }, function* (load: string) {
      log.push(load);
      yield* sleep(10);
    });

    spawn(owner, function* () {
      yield* all([haul.perform('a'), haul.perform('b')]);
    }).cancel();

    haul.start('c');
    haul.start('d');
    owner.destroy();
    haul.start('e');
    await pass(100);

    expect(log).toEqual(['a', 'c']);
  });
});

test('outliving work goes on with all that it waits for, but ends what it only starts', async () => {
  const { owner, log } = setUp();
  const step = task(owner, { policy: 'enqueue' }, function* (name: string) {
    yield* sleep(10);
    log.push(name);
  });
  const wheels = computedTask(
    owner,
    () => [owner.trucks],
    function* ([trucks]) {
      yield* sleep(10);
      return trucks * 18;
    },
  );
  owner.trucks = 2;

  const work = outliving(() =>
    spawn(owner, function* () {
      yield* step.perform('first');
      yield* all([step.perform('second'), step.performUnlinked('third')]);
      log.push(yield* wheels.wait());
      step.start('never');
    }),
  );
  await pass(5);
  owner.destroy();
  await pass(100);

  expect([work.state, log]).toEqual(['succeeded', ['first', 'second', 'third', 36]]);
});

describe('failures', () => {
  test('one that nobody waits for is reported once; one that is caught, even late, is not', async () => {
    const { owner, report } = setUp();
    const fail = task(owner, () => after(10, refusal('422')));

    const caught = spawn(owner, function* () {
      const early = fail.perform();
      yield* sleep(50);
      return (yield* allSettled([early]))[0]?.state;
    });
    await pass(100);
    expect([caught.value, report.mock.calls]).toEqual(['failed', []]);

    task(owner, function* () {
      yield* all([fail.perform(), fail.perform()]);
    }).start();
    await pass(100);
    expect(report).toHaveBeenCalledOnce();
    expect(fail.serverErrors).toEqual([]);
  });

  test('a write that fails after its caller has gone is still reported', async () => {
    const { owner, report } = setUp();

    spawn(owner, function* () {
      yield* unlinked(() => fromPromise(() => Promise.reject(refusal('422'))));
    }).cancel();
    await pass();

    expect(report).toHaveBeenCalledExactlyOnceWith(refusal('422'));
  });

  test('a refusal is reported unless a view is showing it', async () => {
    const { owner, report } = setUp();
    const load = task(owner, () => after(10, refusal('403')));

    const stopShowing = autorun(() => load.serverErrors);
    load.start();
    await pass(10);
    expect(report).not.toHaveBeenCalled();

    stopShowing();
    load.start();
    await pass(10);
    expect(report).toHaveBeenCalledOnce();
  });

  test('a task shows why its last run failed', async () => {
    const fail = task({}, function* () {
      throw new Error('No axle');
    });

    await expect(fail.perform()).rejects.toThrow('No axle');
    expect(fail.serverErrors).toEqual([{ detail: 'No axle' }]);
  });
});

describe('captureErrors', () => {
  test.each([
    [refusal('422'), 'Refused with 422'],
    [new Error('No axle'), 'No axle'],
    [[refusal('500')], 'Refused with 500'],
  ])('holds %s until the next run', async (failure, detail) => {
    const { owner } = setUp();
    const copy = task(owner, { captureErrors: { prefix: 'duplication' } }, function* () {
      yield* sleep(10);
      throw failure;
    });

    copy.start();
    await pass(10);

    expect(copy.last?.isSuccessful).toBe(true);
    expect(copy.serverErrors).toMatchObject([{ detail }]);
    expect(capturedErrors(owner).serverErrors).toEqual([]);

    copy.start();
    expect(copy.serverErrors).toEqual([]);
  });

  test("clears after a while, but an old timer never wipes a later failure's errors", async () => {
    const { owner } = setUp();
    const save = task(owner, { captureErrors: { unsetAfterSeconds: 10 } }, () => after(0, refusal('422')));

    save.start();
    await pass(6000);
    save.start();
    await pass(6000);
    expect(save.serverErrors).toHaveLength(1);

    await pass(4001);
    expect(save.serverErrors).toEqual([]);
  });
});

describe('waits', () => {
  test('all keeps its shape, race takes the first, waitUntil follows a field', async () => {
    const { owner } = setUp();
    const slow = (milliseconds: number) => spawn(owner, () => after(milliseconds, milliseconds));
    const run = all({
      list: all([slow(20), 'plain']),
      first: race([slow(9), slow(5)]),
      n: waitUntil(() => owner.trucks),
    });

    await pass(20);
    expect(run.isRunning).toBe(true);

    owner.trucks = 3;
    expect(run.value).toEqual({ list: [20, 'plain'], first: 5, n: 3 });
  });

  test('waitAtLeast holds a result back, but not a failure', async () => {
    const { owner } = setUp();
    const [good, bad] = ['done', refusal('422')].map((result) =>
      waitAtLeast(
        500,
        spawn(owner, () => after(100, result)),
      ),
    );
    bad?.wait(() => undefined);

    await pass(499);
    expect([good?.state, bad?.state]).toEqual(['running', 'failed']);

    await pass(1);
    expect(good?.value).toBe('done');
  });
});

test('a computed task starts after its first read, once for each key, and keeps its last good value', async () => {
  const { owner, log, report } = setUp();
  const wheels = computedTask(
    owner,
    () => [owner.trucks],
    function* ([trucks]) {
      log.push(trucks);
      yield* sleep(10);
      if (trucks < 0) throw refusal('422');
      return trucks * 18;
    },
  );

  const shown = () => ({
    value: wheels.value,
    isComputing: wheels.isComputing,
    isLoading: wheels.isLoading,
  });
  const shownNow = () => ({ value: wheels.current.value, isLoading: wheels.current.isLoading });

  await pass(50);
  expect(shown()).toEqual({ value: undefined, isComputing: true, isLoading: true });
  expect(log).toEqual([]);

  await pass(5);
  owner.trucks = 2;
  const current = wheels.wait();
  await pass(10);
  expect([current.value, wheels.wait().value, log]).toEqual([36, 36, [0, 2]]);

  owner.trucks = -1;
  expect(shown()).toEqual({ value: 36, isComputing: true, isLoading: false });
  expect(shownNow()).toEqual({ value: undefined, isLoading: true });
  await pass(10);
  expect(shown()).toEqual({ value: 36, isComputing: false, isLoading: false });
  expect(wheels.errors).toHaveLength(1);
  expect(shownNow()).toEqual({ value: undefined, isLoading: false });
  expect(report).toHaveBeenCalledOnce();

  // After a reload for the same key, the value still shows.
  owner.trucks = 2;
  wheels.retry();
  await pass(10);
  wheels.retry();
  expect(shown()).toMatchObject({ isComputing: true });
  expect(shownNow()).toEqual({ value: 36, isLoading: false });
});
