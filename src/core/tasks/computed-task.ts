import { isSameValue, snapshotOf } from '@core/reactive/is-same-value';
import { runInAction } from 'mobx';
import { Load } from './load';
import type { Loadable } from './loadable';
import { type Flow, isOutliving, isPolling, type Run, type Work } from './run';
import { spawn } from './spawn';
import { waitUntil } from './waits';

const NEVER_RUN = Symbol('never run');

/**
 * A value that a task loads. It loads when a view reads it, and again when its key has changed. While
 * no view reads it, nothing runs.
 */
export class ComputedTask<T> extends Load<T, [key: unknown]> {
  private computedKey: unknown = NEVER_RUN;

  constructor(
    owner: object,
    private readonly readKey: () => unknown,
    body: () => Work<T>,
  ) {
    // The body of each run gets the key as its argument.
    super(owner, body, 'restartable');
  }

  override get value(): T | undefined {
    // The load was cancelled because the user left the page. Mark the value as missing, so that the next view loads it again.
    if (!this.gapWatch.value.arePresent && this.wasCancelled) this.computedKey = NEVER_RUN;

    return super.value;
  }

  /** Like `isLoading`, but also while an earlier value shows. */
  get isComputing(): boolean {
    return this.isUnderWay;
  }

  get isCurrent(): boolean {
    const { lastSuccessful } = this.task;

    return lastSuccessful !== undefined && isSameValue(lastSuccessful.args[0], this.readKey());
  }

  get isOutdated(): boolean {
    return this.isComputing && !this.isCurrent;
  }

  /** The same load, but it shows no value while the key is new. */
  readonly current: Loadable<T> = withoutEarlierKeys(this);

  /** Loads again, also with the same key. A poll skips this while a load is running: see `ModelTask.reload`. */
  readonly retry = (): void => {
    if (isPolling() && this.task.isRunning && !this.isStale) return;

    runInAction(() => {
      this.computedKey = snapshotOf(this.readKey());
      this.startRun(this.computedKey);
    });
  };

  /** Returns the value for the present key. If the last load failed or was cancelled, this loads again. */
  wait(): Run<T | undefined> {
    return spawn(this.owner, () => this.untilCurrent());
  }

  protected override noteRead(): boolean {
    const { isStale } = this;
    if (isStale) this.startSoon(() => this.refresh());

    return isStale;
  }

  private *untilCurrent(): Flow<T | undefined> {
    if (this.task.last?.isError || this.wasCancelled) this.retry();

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
      return load.isComputing && !load.isCurrent && !load.hasStandingFailure;
    },
    get errors() {
      return load.errors;
    },
    retry: () => load.retry(),
  };
}

/**
 * Loads again when the result of `key` changes: a value, a list or a plain object. The body gets that result. Values that
 * only the body reads are not watched.
 */
export function computedTask<O extends object, const Key, T>(
  owner: O,
  key: () => Key,
  body: (this: O, key: Key) => Work<T>,
): ComputedTask<T> {
  return new ComputedTask(owner, key, () => body.call(owner, key()));
}
