import { type ErrorObject, errorObjectsOf } from '@core/errors/server-error';
import { untracked } from 'mobx';
import { GapWatch } from './gap-watch';
import type { Loadable } from './loadable';
import { detached, isOutliving, outliving, type Work } from './run';
import { type Policy, Task } from './task';
import { startAfterRender } from './task-owner';

/**
 * The base of everything that loads. Each subclass decides who starts a load, what shows meanwhile, and
 * when the value is out of date.
 */
export abstract class Load<T, Args extends unknown[] = []> implements Loadable<T> {
  readonly task: Task<T, Args>;
  protected readonly gapWatch: GapWatch;
  private isStartDue = false;

  constructor(
    protected readonly owner: object,
    body: (...args: Args) => Work<T>,
    policy?: Policy,
  ) {
    this.task = new Task(owner, { policy }, body);
    this.gapWatch = new GapWatch(owner, () => this.retry());
  }

  /** The last successful result. It stays during a new load, and after one that failed. */
  get value(): T | undefined {
    this.noteRead();
    this.gapWatch.value.join();
    return this.task.lastValue;
  }

  /** Whether any load has succeeded. Also true if it returned no value. */
  get isLoaded(): boolean {
    this.noteRead();
    return this.task.lastSuccessful !== undefined;
  }

  get isLoading(): boolean {
    return !this.isLoaded && this.isUnderWay && !this.hasStandingFailure;
  }

  /** Why the last try failed. Empty while the user tries again, but not during a poll. */
  get errors(): readonly ErrorObject[] {
    const { serverErrors, lastCompleted } = this.task;
    this.gapWatch.errors.join();

    if (this.hasStandingFailure) return errorObjectsOf(lastCompleted?.error);
    return this.isUnderWay ? [] : serverErrors;
  }

  abstract readonly retry: () => void;

  /** Whether a load is running, or will start after this render. */
  protected get isUnderWay(): boolean {
    const isOutdated = this.noteRead();

    // Read the count as well. Otherwise, a run that ends at once would not redraw the view.
    return this.task.performCount === 0 || this.task.isRunning || isOutdated;
  }

  /** True while a poll tries again after a failure. The message stays on screen meanwhile, or it would flicker at each pass. */
  get hasStandingFailure(): boolean {
    const { last, lastCompleted } = this.task;

    return last?.isPollPass === true && lastCompleted?.isError === true && !this.noteRead();
  }

  /**
   * Whether the newest run was cancelled, for example because the user left its page. This is not observable: a view that reads it
   * redraws anyway when the run ends.
   */
  protected get wasCancelled(): boolean {
    return untracked(() => this.task.last?.isCancelled === true);
  }

  /** Called at each read of the value, so that a subclass can start a load. Returns whether the value is out of date. */
  protected noteRead(): boolean {
    return false;
  }

  /** Starts a load after the render that has read it. Nothing may change during a render. */
  protected startSoon(start: () => void): void {
    if (this.isStartDue) return;
    this.isStartDue = true;

    startAfterRender(this.owner, () => {
      this.isStartDue = false;
      start();
    });
  }

  /** Starts a run that nobody waits for. If the caller continues after its page was left, so does this load. */
  protected startRun(...args: Args): void {
    const begin = isOutliving() ? outliving : detached;
    this.gapWatch.follow(begin(() => this.task.perform(...args)));
  }
}
