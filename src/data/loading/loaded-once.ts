import { Load } from '@core/tasks/load';
import type { Run, Work } from '@core/tasks/run';
import { createAtom } from 'mobx';

interface LoadedOnceOptions {
  /** Loads again each time that a view starts to read it. */
  reloadsWhenShown?: boolean;
  /** Whether the value is out of date. The next caller or view then loads it again. */
  isStale?: () => boolean;
}

/**
 * Loads a value once, for many callers. It loads when the first view reads it, or when a task calls `load()`. After a
 * failure the next caller tries again.
 */
export class LoadedOnce<T> extends Load<T> {
  // MobX calls this when the first view starts to read the value.
  private readonly viewers = createAtom('loaded once', () => this.startSoon(() => this.loadForView()));

  constructor(
    owner: object,
    body: () => Work<T>,
    private readonly options: LoadedOnceOptions = {},
  ) {
    super(owner, body);
  }

  /**
   * A view may read only this, and take the loaded records from the store. So it counts as a reader of the value: if the
   * load fails, the user is told that something is missing (see `GapWatch`).
   */
  override get isLoaded(): boolean {
    this.gapWatch.value.join();
    return super.isLoaded;
  }

  /** Returns the value, and loads it if needed. Cancelling the caller does not stop the load, since others may wait for it. */
  load(): Run<T> {
    return this.usableRun ?? this.reload();
  }

  /** Loads again. Views show the old value until the new one arrives. */
  reload(): Run<T> {
    const run = this.task.performUnlinked();
    this.gapWatch.follow(run);

    return run;
  }

  /** Loads only if there is no value, or an outdated one, and no load is under way. */
  readonly retry = (): void => {
    if (!this.usableRun) this.refresh();
  };

  /** `reload` for event handlers: nobody waits for the result. */
  readonly refresh = (): void => this.startRun();

  protected override noteRead(): boolean {
    this.viewers.reportObserved();
    return this.wasCancelled;
  }

  private loadForView(): void {
    if (this.options.reloadsWhenShown && !this.task.isRunning) this.refresh();
    else this.retry();
  }

  private get usableRun(): Run<T> | undefined {
    const { last } = this.task;

    return last?.isRunning || (last?.isSuccessful && !this.options.isStale?.()) ? last : undefined;
  }
}
