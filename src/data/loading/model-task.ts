import { tracked } from '@core/reactive/tracked';
import type { Owner } from '@core/services/owner';
import { Load } from '@core/tasks/load';
import { type Flow, isPolling, type Run, type Work } from '@core/tasks/run';
import { spawn } from '@core/tasks/spawn';
import { settled, waitUntil } from '@core/tasks/waits';
import { runInAction } from 'mobx';
import { startShown } from './start-shown';

export interface ModelTaskOptions<T> {
  /** Peeks at what the store holds already, to be shown while a later visit loads. */
  preload?: () => T | null | undefined;
}

/**
 * What a route loads for its screen. The transition does not wait for it; the view shows its progress. Other views may
 * read the value, such as a title, so only that screen tells of a failure.
 */
export class ModelTask<T> extends Load<T> {
  /** What shows until the newest load has succeeded. */
  @tracked private accessor meanwhile: T | undefined;

  constructor(
    owner: Owner,
    body: () => Work<T>,
    private readonly options: ModelTaskOptions<T> = {},
  ) {
    super(owner, body, 'restartable');
  }

  override get value(): T | undefined {
    const { last } = this.task;

    return last?.isSuccessful ? last.value : this.meanwhile;
  }

  /** False until somebody starts it: only then is anything on its way. */
  override get isLoading(): boolean {
    return this.isRunning && this.value === undefined && !this.hasStandingFailure;
  }

  get isRunning(): boolean {
    return this.task.isRunning;
  }

  /** Whether the newest load has succeeded. */
  override get isLoaded(): boolean {
    return this.task.last?.isSuccessful ?? false;
  }

  /**
   * Loads from nothing: a first visit shows no value until it has come, a later one the stored record. The router calls
   * it on every entry, and when an id or a refreshing parameter changes.
   */
  start(): void {
    runInAction(() => {
      this.meanwhile = this.task.lastSuccessful && (this.options.preload?.() ?? undefined);
      startShown(this.owner, this.task);
    });
  }

  /** Loads again behind what is showing. A poll waits for a load under way: on a slow line it would cut off one after another. */
  readonly reload = (): void => {
    if (isPolling() && this.isRunning) return;

    runInAction(() => {
      this.meanwhile = this.value;
      startShown(this.owner, this.task);
    });
  };

  readonly retry = this.reload;

  cancelAll(): void {
    this.task.cancelAll();
  }

  /**
   * Returns the loaded value, for the load of a route beneath. Cancelling the waiter leaves this load
   * alone, and one that was cancelled or has failed is tried again, so a retry below mends the whole chain.
   */
  wait(): Run<T> {
    if (!this.isRunning && !this.isLoaded) this.reload();

    return spawn(this.task, () => this.outcomeOfNewestRun());
  }

  private *outcomeOfNewestRun(): Flow<T> {
    for (;;) {
      const run = yield* waitUntil(() => this.task.last?.isCancelled === false && { newest: this.task.last });
      const outcome = yield* settled(run.newest);

      if (outcome.state === 'succeeded') return outcome.value;
      if (outcome.state === 'failed') throw outcome.error;
    }
  }
}

type Body<O, T> = (this: O) => Work<T>;

/** `override modelTask = modelTask(this, () => this.use(Store).find(…))` */
export function modelTask<O extends Owner, T>(owner: O, body: Body<O, T>): ModelTask<T>;
export function modelTask<O extends Owner, T>(
  owner: O,
  options: ModelTaskOptions<NoInfer<T>>,
  body: Body<O, T>,
): ModelTask<T>;
export function modelTask<O extends Owner, T>(
  owner: O,
  ...rest: [Body<O, T>] | [ModelTaskOptions<T>, Body<O, T>]
): ModelTask<T> {
  const [options, body] = rest.length === 1 ? [{}, rest[0]] : rest;

  return new ModelTask(owner, () => body.call(owner), options);
}
