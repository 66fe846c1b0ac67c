import { ServerError } from '@core/errors/server-error';
import { createAtom } from 'mobx';
import type { Run } from './run';
import { failureReporterOf, type TaskOwner } from './task-owner';

/**
 * Tells the user that a part of the page could not be loaded, and offers a retry. It does so while a view reads the load's
 * value and no view reads its errors. Otherwise a failed load would look like an empty one.
 */
export class GapWatch {
  readonly value = new Readers(() => this.updateSoon());
  readonly errors = new Readers(() => this.updateSoon());

  private newestRun: Run<unknown> | undefined;
  private decidingRun: Run<unknown> | undefined;
  private reported: { failure: ServerError; withdraw?: () => void } | undefined;

  constructor(
    private readonly owner: TaskOwner,
    private readonly retry: () => void,
  ) {}

  /**
   * Call with each new run of the load. A poll's run counts only once it has ended. Until then, the result of the run before it
   * decides whether the user is told of a gap.
   */
  follow(run: Run<unknown> | undefined): void {
    this.newestRun = run;
    if (!run?.isPollPass) this.decideBy(run);

    run?.onFinish(({ state }) => {
      if (run.error instanceof ServerError && this.value.haveBeen) run.markAsHandled();
      if (run === this.newestRun && state !== 'cancelled') this.decideBy(run);
    });
  }

  private decideBy(run: Run<unknown> | undefined): void {
    this.decidingRun = run;
    this.updateSoon();
  }

  /** Views start and stop reading during a render, when nothing may change. So this waits until the render is over. */
  private updateSoon(): void {
    if (this.reported || this.decidingRun?.isError) queueMicrotask(() => this.update());
  }

  private update(): void {
    const failure = this.value.arePresent && !this.errors.arePresent ? this.decidingRun?.error : undefined;
    // A poll can fail again and again for the same reason. Tell the user only once.
    if (messageOf(failure) === messageOf(this.reported?.failure)) return;

    this.reported?.withdraw?.();
    this.reported =
      failure instanceof ServerError
        ? { failure, withdraw: failureReporterOf(this.owner)?.reportGap(failure, this.retry) }
        : undefined;
  }
}

const messageOf = (failure: unknown) => (failure instanceof ServerError ? failure.message : undefined);

class Readers {
  arePresent = false;
  haveBeen = false;

  private readonly atom = createAtom(
    'readers',
    () => this.set(true),
    () => this.set(false),
  );

  constructor(private readonly onChange: () => void) {}

  /** Counts the view that is being drawn. */
  join(): void {
    this.atom.reportObserved();
  }

  private set(arePresent: boolean): void {
    this.arePresent = arePresent;
    this.haveBeen = true;
    this.onChange();
  }
}
