import { Load } from '@core/tasks/load';
import type { Run, Work } from '@core/tasks/run';
import { createAtom } from 'mobx';

interface LoadedOnceOptions {
  reloadsWhenShown?: boolean;
  /** Whether what was loaded is out of date, so that the next caller or view loads it again. */
  isStale?: () => boolean;
}

/** Something that many callers need and that is loaded once. A failed load is forgotten, so the next caller tries again. */
export class LoadedOnce<T> extends Load<T> {
  // A view that comes to show it is such a caller.
  private readonly interest = createAtom('loaded once', () => this.startSoon(() => this.loadForView()));

  constructor(
    owner: object,
    body: () => Work<T>,
    private readonly options: LoadedOnceOptions = {},
  ) {
    super(owner, body);
  }

  /** Who reads this may go on to show what the load brought from the store, and so counts as a reader of the value. */
  override get isLoaded(): boolean {
    this.gapWatch.value.join();
    return super.isLoaded;
  }

  /** The load is shared, so cancelling one caller does not stop it. */
  load(): Run<T> {
    return this.usableRun ?? this.reload();
  }

  /** Loads anew. The old value shows until the new one has come. */
  reload(): Run<T> {
    const run = this.task.performUnlinked();
    this.gapWatch.follow(run);

    return run;
  }

  /** Does nothing while there is a load that will do. */
  readonly retry = (): void => {
    if (!this.usableRun) this.refresh();
  };

  /** `reload` for a handler, which does not wait. */
  readonly refresh = (): void => this.startRun();

  protected override noteRead(): boolean {
    this.interest.reportObserved();
    return this.wasCutOff;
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
