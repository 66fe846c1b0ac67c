import { tracked } from '@core/reactive/tracked';
import type { Owner } from '@core/services/owner';
import { Load } from '@core/tasks/load';
import { type Flow, isPolling, type Run, type Work } from '@core/tasks/run';
import { spawn } from '@core/tasks/spawn';
import { settled, waitUntil } from '@core/tasks/waits';
import { runInAction } from 'mobx';
import { startShown } from './start-shown';

export interface ModelTaskOptions<T> {
  /** Returns the record if the store has it. It shows while a second visit loads. */
  preload?: () => T | null | undefined;
}

/**
 * Loads the data of a route's screen. The screen opens at once, and shows that it is loading.
 *
 * Only the screen reports a failure. Other views that read the value, such as the page title, stay blank.
 */
export class ModelTask<T> extends Load<T> {
  private skipsNextStart = false;

  /** The older value that views see until the newest load has succeeded. */
  @tracked private accessor placeholder: T | undefined;

  constructor(
    owner: Owner,
    body: () => Work<T>,
    private readonly options: ModelTaskOptions<T> = {},
  ) {
    super(owner, body, 'restartable');
  }

  override get value(): T | undefined {
    const { last } = this.task;

    return last?.isSuccessful ? last.value : this.placeholder;
  }

  /** False before `start()`. It is also false while a placeholder or an earlier failure shows. */
  override get isLoading(): boolean {
    return this.isRunning && this.value === undefined && !this.hasStandingFailure;
  }

  get isRunning(): boolean {
    return this.task.isRunning;
  }

  /** Only the newest load counts: false again during a reload. */
  override get isLoaded(): boolean {
    return this.task.last?.isSuccessful ?? false;
  }

  /**
   * Called by the router when the user enters the route, and when an id or a refreshing parameter changes. The first visit
   * shows a loading state. Later visits show the `preload` record meanwhile.
   */
  start(): void {
    if (this.skipsNextStart) {
      this.skipsNextStart = false;
      return this.cancelAll();
    }

    runInAction(() => {
      this.placeholder = this.task.lastSuccessful && (this.options.preload?.() ?? undefined);
      startShown(this.owner, this.task);
    });
  }

  /** Call this before you change a refreshing parameter, if the screen has the new data already. */
  skipNextStart(): void {
    this.skipsNextStart = true;
  }

  /**
   * Loads again while the current value stays on screen. A poll skips this while a load is running. Otherwise, on a slow
   * line, each pass would cancel the one before it, and none would ever finish.
   */
  readonly reload = (): void => {
    if (isPolling() && this.isRunning) return;

    runInAction(() => {
      this.placeholder = this.value;
      startShown(this.owner, this.task);
    });
  };

  readonly retry = this.reload;

  cancelAll(): void {
    this.task.cancelAll();
  }

  /**
   * Waits for the value. A child route calls this in its own load. Cancelling the child does not cancel this load. If this
   * load failed earlier, it starts again, so "Try again" on the child's screen repeats both.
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
