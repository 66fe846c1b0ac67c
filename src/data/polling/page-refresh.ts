import { tracked } from '@core/reactive/tracked';
import { Service } from '@core/services/service';
import { type Flow, type Run, unlinked } from '@core/tasks/run';
import { sleep } from '@core/tasks/waits';

/** Refreshes all views of a page together: on one timer, or at once when an action calls `trigger()`. */
export class PageRefresh extends Service {
  /** Counts the calls of `trigger()`. A view that should reload watches it, or puts it in the key of its load. */
  @tracked accessor count = 0;

  readonly #timers = new Map<string, { wait: Run<void>; waiterCount: number }>();

  trigger(): void {
    this.count += 1;
  }

  /**
   * Waits on a timer that all callers with the same name share. If it is running already, the caller waits only for the rest.
   * The timer stops when the last caller is cancelled.
   */
  *sharedWait(name: string, milliseconds: number): Flow {
    const running = this.#timers.get(name);
    const timer = running?.wait.isRunning
      ? running
      : { wait: unlinked(() => sleep(milliseconds)), waiterCount: 0 };
    this.#timers.set(name, timer);

    timer.waiterCount++;
    try {
      yield* timer.wait;
    } finally {
      if (--timer.waiterCount === 0) timer.wait.cancel();
    }
  }
}
