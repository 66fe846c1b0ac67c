import type { ErrorObject } from '@core/errors/server-error';
import { GapWatch } from '@core/tasks/gap-watch';
import type { Loadable } from '@core/tasks/loadable';
import type { Flow, Run } from '@core/tasks/run';
import { Task } from '@core/tasks/task';
import { startAfterRender } from '@core/tasks/task-owner';
import { createAtom } from 'mobx';

interface LoadedOnceOptions {
  reloadsWhenShown?: boolean;
  /** Whether what was loaded is out of date, so that the next caller or view loads it again. */
  isStale?: () => boolean;
}

/** Something that many callers need and that is loaded once. A failed load is forgotten, so the next caller tries again. */
export class LoadedOnce<T> implements Loadable<T> {
  private readonly task: Task<T>;
  private readonly gapWatch: GapWatch;

  // A view that comes to show it is such a caller. The load starts after its render.
  private readonly interest = createAtom('loaded once', () =>
    startAfterRender(this.owner, () => this.loadForView()),
  );

  constructor(
    private readonly owner: object,
    body: () => Flow<T>,
    private readonly options: LoadedOnceOptions = {},
  ) {
    this.task = new Task(owner, {}, body);
    this.gapWatch = new GapWatch(owner, this.retry);
  }

  get value(): T | undefined {
    this.noteRead();
    return this.task.lastValue;
  }

  get isLoaded(): boolean {
    this.noteRead();
    return this.task.lastSuccessful !== undefined;
  }

  get isLoading(): boolean {
    return !this.isLoaded && !this.task.last?.isError;
  }

  get errors(): readonly ErrorObject[] {
    this.interest.reportObserved();
    this.gapWatch.errors.join();
    return this.task.serverErrors;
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

  readonly retry = (): void => {
    if (!this.usableRun) this.refresh();
  };

  /** `reload` for a handler, which does not wait. */
  readonly refresh = (): void => {
    this.task.start();
    this.gapWatch.follow(this.task.last);
  };

  private noteRead(): void {
    this.interest.reportObserved();
    this.gapWatch.value.join();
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
