import type { ErrorObject } from '@core/errors/server-error';
import { isSameValue, snapshotOf } from '@core/reactive/is-same-value';
import { runInAction } from 'mobx';
import { GapWatch } from './gap-watch';
import type { Loadable } from './loadable';
import { detached, type Flow, isOutliving, outliving, type Run } from './run';
import { spawn } from './spawn';
import { Task } from './task';
import { startAfterRender } from './task-owner';
import { waitUntil } from './waits';

const NEVER_RUN = Symbol('never run');

/**
 * A value that takes a task to work out. Reading it also reads its key, so the reader is told of a
 * new key and its next read starts the task again: nothing runs, or is kept alive, unless it is read.
 */
export class ComputedTask<T> implements Loadable<T> {
  /** Each run is given the key that it works for. */
  private readonly task: Task<T, [key: unknown]>;
  private readonly gapWatch: GapWatch;
  private computedKey: unknown = NEVER_RUN;
  private isScheduled = false;

  constructor(
    private readonly owner: object,
    private readonly readKey: () => unknown,
    body: () => Flow<T>,
  ) {
    this.task = new Task<T, [key: unknown]>(owner, { policy: 'restartable' }, body);
    this.gapWatch = new GapWatch(owner, this.retry);
  }

  /** The last successful result. It stays during a new computation, and after one that failed. */
  get value(): T | undefined {
    this.checkKey();
    this.gapWatch.value.join();
    return this.task.lastValue;
  }

  get isComputed(): boolean {
    this.checkKey();
    return this.task.lastSuccessful !== undefined;
  }

  get isComputing(): boolean {
    const isStale = this.checkKey();

    // The count is read so that a run which ends at once still tells the reader.
    return this.task.performCount === 0 || this.task.isRunning || isStale;
  }

  get isLoading(): boolean {
    return this.isComputing && !this.isComputed;
  }

  get errors(): readonly ErrorObject[] {
    const { serverErrors } = this.task;
    this.gapWatch.errors.join();

    return this.isComputing ? [] : serverErrors;
  }

  /** Whether the value was worked out for the present key. */
  get isCurrent(): boolean {
    const { lastSuccessful } = this.task;

    return lastSuccessful !== undefined && isSameValue(lastSuccessful.args[0], this.readKey());
  }

  /** The same load without an earlier key's value, for a view in which that would pass for the new one's. */
  readonly current: Loadable<T> = withoutEarlierKeys(this);

  /** Computes again, whether or not the key has changed. */
  readonly retry = (): void => {
    runInAction(() => {
      this.computedKey = snapshotOf(this.readKey());

      // Work that goes on when its page is left still needs its values.
      const begin = isOutliving() ? outliving : detached;
      this.gapWatch.follow(begin(() => this.task.perform(this.computedKey)));
    });
  };

  /** Answers the value once it is up to date with its key, or fails as its load does. An earlier failure is tried again. */
  wait(): Run<T | undefined> {
    return spawn(this.owner, () => this.untilCurrent());
  }

  private *untilCurrent(): Flow<T | undefined> {
    if (this.task.last?.isError) this.retry();

    for (this.refresh(); this.task.last?.isRunning; this.refresh()) {
      const { last } = this.task;
      yield* waitUntil(() => last.isFinished);
      if (last.isCancelled && last === this.task.last && isOutliving()) this.retry();
    }

    const { last } = this.task;
    return last?.isError ? yield* last : this.task.lastValue;
  }

  private get isStale(): boolean {
    return !isSameValue(this.readKey(), this.computedKey);
  }

  /** A read may happen during a render, where nothing may change, so the run starts just after it. */
  private checkKey(): boolean {
    const { isStale } = this;

    if (isStale && !this.isScheduled) {
      this.isScheduled = true;

      startAfterRender(this.owner, () => {
        this.isScheduled = false;
        this.refresh();
      });
    }

    return isStale;
  }

  private refresh(): void {
    if (this.isStale) this.retry();
  }
}

function withoutEarlierKeys<T>(load: ComputedTask<T>): Loadable<T> {
  return {
    get value() {
      const { value, isCurrent } = load;
      return isCurrent ? value : undefined;
    },
    get isLoading() {
      return load.isComputing && !load.isCurrent;
    },
    get errors() {
      return load.errors;
    },
    retry: () => load.retry(),
  };
}

/**
 * `key` reads whatever the value depends on (a value, a list or a plain object of them), and the
 * body is given its answer. What the body itself reads is not watched.
 */
export function computedTask<O extends object, const Key, T>(
  owner: O,
  key: () => Key,
  body: (this: O, key: Key) => Flow<T>,
): ComputedTask<T> {
  return new ComputedTask(owner, key, () => body.call(owner, key()));
}
