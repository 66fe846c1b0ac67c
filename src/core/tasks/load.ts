import { type ErrorObject, errorObjectsOf } from '@core/errors/server-error';
import { untracked } from 'mobx';
import { GapWatch } from './gap-watch';
import type { Loadable } from './loadable';
import { detached, isOutliving, outliving, type Work } from './run';
import { type Policy, Task } from './task';
import { startAfterRender } from './task-owner';

/**
 * The state of whatever loads, as a view reads it. Each kind of load extends this class, and says who starts it, what
 * shows meanwhile, and when it is out of date.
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

  /** Whether any load has succeeded, be it with nothing as its value. */
  get isLoaded(): boolean {
    this.noteRead();
    return this.task.lastSuccessful !== undefined;
  }

  get isLoading(): boolean {
    return !this.isLoaded && this.isUnderWay && !this.hasStandingFailure;
  }

  /** Why the last try failed. The message goes as soon as the user tries again, but not with each pass of a poll. */
  get errors(): readonly ErrorObject[] {
    const { serverErrors, lastCompleted } = this.task;
    this.gapWatch.errors.join();

    if (this.hasStandingFailure) return errorObjectsOf(lastCompleted?.error);
    return this.isUnderWay ? [] : serverErrors;
  }

  /** For "Try again". */
  abstract readonly retry: () => void;

  /** A load is at work, or is sure to follow. */
  protected get isUnderWay(): boolean {
    const isOutdated = this.noteRead();

    // The count is read so that a run which ends at once still tells the reader.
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
  protected get wasCutOff(): boolean {
    return untracked(() => this.task.last?.isCancelled === true);
  }

  /** Called by each read of the state, for a load that begins with it. Returns whether what was loaded no longer holds. */
  protected noteRead(): boolean {
    return false;
  }

  /** A read may happen during a render, where nothing may change, so what it starts begins just after it. */
  protected startSoon(start: () => void): void {
    if (this.isStartDue) return;
    this.isStartDue = true;

    startAfterRender(this.owner, () => {
      this.isStartDue = false;
      start();
    });
  }

  /** Starts a run that nobody waits for. Work that goes on when its page is left still needs its values. */
  protected startRun(...args: Args): void {
    const begin = isOutliving() ? outliving : detached;
    this.gapWatch.follow(begin(() => this.task.perform(...args)));
  }
}
