import type { ErrorObject } from '@core/errors/server-error';
import type { Loadable } from '@core/tasks/loadable';
import type { Flow, Run } from '@core/tasks/run';
import { Task } from '@core/tasks/task';
import { createAtom } from 'mobx';

/** Something that many callers need and that is loaded once. A failed load is forgotten, so the next caller tries again. */
export class LoadedOnce<T> implements Loadable<T> {
  private readonly task: Task<T>;

  // A view that comes to show it is such a caller. The load starts after its render.
  private readonly interest = createAtom('loaded once', () => queueMicrotask(() => this.loadForView()));

  constructor(
    owner: object,
    body: () => Flow<T>,
    private readonly options: { reloadsWhenShown?: boolean } = {},
  ) {
    this.task = new Task(owner, {}, body);
  }

  get value(): T | undefined {
    this.interest.reportObserved();
    return this.task.lastValue;
  }

  get isLoaded(): boolean {
    this.interest.reportObserved();
    return this.task.lastSuccessful !== undefined;
  }

  get isLoading(): boolean {
    return !this.isLoaded && !this.task.last?.isError;
  }

  get errors(): readonly ErrorObject[] {
    this.interest.reportObserved();
    return this.task.serverErrors;
  }

  /** The load is shared, so cancelling one caller does not stop it. */
  load(): Run<T> {
    return this.usableRun ?? this.task.performUnlinked();
  }

  /** Loads anew. The old value shows until the new one has come. */
  reload(): Run<T> {
    return this.task.performUnlinked();
  }

  readonly retry = (): void => {
    if (!this.usableRun) this.task.start();
  };

  /** `reload` for a handler, which does not wait. */
  readonly refresh = (): void => this.task.start();

  private loadForView(): void {
    if (this.options.reloadsWhenShown && !this.task.isRunning) this.task.start();
    else this.retry();
  }

  private get usableRun(): Run<T> | undefined {
    const { last } = this.task;

    return last?.isRunning || last?.isSuccessful ? last : undefined;
  }
}
