import { tracked } from '@core/reactive/tracked';
import { Service } from '@core/services/service';
import { type Flow, type Run, unlinked } from '@core/tasks/run';
import { sleep } from '@core/tasks/waits';

/** Lets the views of a page refresh together: on one timer, or at once after an action that changed what several show. */
export class PageRefresh extends Service {
  /** Grows with each `trigger`. A view watches it, or puts it in the key of its load. */
  @tracked accessor count = 0;

  readonly #timers = new Map<string, { wait: Run<void>; waiterCount: number }>();

  trigger(): void {
    this.count += 1;
  }

  /** Joins the running wait of that name, so a late arrival waits only for the rest of it. It ends with its last waiter. */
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
