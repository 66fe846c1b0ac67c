import { reaction } from 'mobx';
import { CallbackRun } from './callback-run';
import { isCancellation } from './cancellation';
import { type Flow, type Outcome, Run, unlinked } from './run';
import { reporterOf } from './task-owner';

export function sleep(milliseconds: number): Run<void> {
  return new CallbackRun<void>((finish) => {
    const timer = setTimeout(() => finish({ state: 'succeeded', value: undefined }), milliseconds);

    return () => clearTimeout(timer);
  });
}

export function resolved<T>(value: T): Run<T> {
  return new CallbackRun<T>((finish) => finish({ state: 'succeeded', value }));
}

/** Runs a promise. Cancelling aborts the signal. With an `owner`, a failure is reported even if no task started the run. */
export function fromPromise<T>(work: (signal: AbortSignal) => PromiseLike<T>, owner?: object): Run<T> {
  const controller = new AbortController();

  const run = new CallbackRun<T>(
    (finish) => {
      work(controller.signal).then(
        (value) => finish({ state: 'succeeded', value }),
        (error: unknown) =>
          finish(isCancellation(error) ? { state: 'cancelled' } : { state: 'failed', error }),
      );
    },
    owner && reporterOf(owner),
  );

  run.onFinish(({ state }) => state === 'cancelled' && controller.abort());

  return run;
}

type Truthy<T> = Exclude<T, false | 0 | '' | null | undefined>;

export function waitUntil<T>(read: () => T): Run<Truthy<T>> {
  return new CallbackRun<Truthy<T>>((finish) => {
    const check = (value: T) => {
      if (value) finish({ state: 'succeeded', value: value as Truthy<T> });
    };

    // Check now. Inside a task, the reaction would first run at the end of the step, which is too late.
    check(read());

    return reaction(read, check, {
      fireImmediately: true,
      onError: (error: unknown) => finish({ state: 'failed', error }),
    });
  });
}

type ValueOf<Item> = Item extends Run<infer T> ? T : Item;
type ValuesOf<Items> = { -readonly [Key in keyof Items]: ValueOf<Items[Key]> };

/**
 * Waits for a list or an object of runs, and returns their values in the same shape. Other items are returned as they are. If a
 * run fails or is cancelled, this fails or is cancelled at once.
 */
export function all<const Items extends readonly unknown[] | Record<string, unknown>>(
  items: Items,
): Run<ValuesOf<Items>> {
  const runs = Object.values(items).filter((item) => item instanceof Run);
  const valueOf = (item: unknown): unknown => (item instanceof Run ? item.value : item);

  const values = () =>
    (Array.isArray(items)
      ? items.map(valueOf)
      : Object.fromEntries(
          Object.entries(items).map(([key, item]) => [key, valueOf(item)]),
        )) as ValuesOf<Items>;

  const combined = new CallbackRun<ValuesOf<Items>>((finish) => {
    let remaining = runs.length;
    if (remaining === 0) finish({ state: 'succeeded', value: values() });

    return waitForEach(runs, (outcome) => {
      remaining -= 1;

      if (outcome.state !== 'succeeded') finish(outcome);
      else if (remaining === 0) finish({ state: 'succeeded', value: values() });
    });
  });

  return cancellingTheRest(combined, runs);
}

export function race<const Runs extends readonly Run<unknown>[]>(runs: Runs): Run<ValueOf<Runs[number]>> {
  const combined = new CallbackRun<ValueOf<Runs[number]>>((finish) =>
    waitForEach(runs, (outcome) => finish(outcome as Outcome<ValueOf<Runs[number]>>)),
  );

  return cancellingTheRest(combined, runs);
}

/** Returns how a run ended. This never fails, even if the run fails or is cancelled. */
export function settled<T>(run: Run<T>): Run<Outcome<T>> {
  return new CallbackRun<Outcome<T>>((finish) => run.wait((value) => finish({ state: 'succeeded', value })));
}

export function allSettled<T>(runs: readonly Run<T>[]): Run<Outcome<T>[]> {
  return all(runs.map((run) => settled(run)));
}

/** Waits for all runs, and returns the errors of those that failed. */
export function* failuresOf(runs: readonly Run<unknown>[]): Flow<unknown[]> {
  const outcomes = yield* allSettled(runs);

  return outcomes.flatMap((outcome) => (outcome.state === 'failed' ? [outcome.error] : []));
}

/** Returns the run's result, but not before this time has passed. A failure comes at once. */
export function waitAtLeast<T>(milliseconds: number, run: Run<T>): Run<T> {
  return new CallbackRun<T>((finish) => {
    const timer = unlinked(() => sleep(milliseconds));

    const stopWaiting = run.wait((outcome) => {
      if (outcome.state === 'succeeded') timer.onFinish(() => finish(outcome));
      else finish(outcome);
    });

    return () => {
      stopWaiting();
      timer.cancel();
    };
  });
}

/** Cancels the remaining runs when the result is known. Runs that the caller did not start itself go on. */
function cancellingTheRest<T>(combined: Run<T>, runs: readonly Run<unknown>[]): Run<T> {
  combined.onFinish(() => {
    for (const run of runs.toReversed()) if (run.isSiblingOf(combined)) run.cancel();
  });

  return combined;
}

function waitForEach(runs: readonly Run<unknown>[], waiter: (outcome: Outcome<unknown>) => void): () => void {
  const stops = runs.map((run) => run.wait(waiter));

  return () => stops.forEach((stop) => stop());
}
