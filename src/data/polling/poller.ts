import { tracked } from '@core/reactive/tracked';
import { Router } from '@core/router/router';
import type { App } from '@core/services/app';
import { Service } from '@core/services/service';
import { type Run, unlinked } from '@core/tasks/run';
import { sleep } from '@core/tasks/waits';

interface IntervalKey {
  /** In milliseconds. */
  interval: number;
  name?: string;
}

/** A timer that releases everyone who waits on it at the same moment. */
export class PollerInterval {
  private wait: Run<void> | undefined;
  private isStopped = false;

  constructor(
    readonly interval: number,
    readonly name: string | undefined,
  ) {}

  /** Joins the running wait, so a late arrival waits only for the rest of it. */
  timeout(): Run<void> {
    if (!this.wait?.isRunning) this.wait = unlinked(() => sleep(this.interval));

    // A loop that was in the middle of a pass when its page was left ends here.
    if (this.isStopped) this.wait.cancel();

    return this.wait;
  }

  stop(): void {
    this.isStopped = true;
    this.wait?.cancel();
  }
}

/** The timers that one page's views share. Leaving the page ends them, and the loops that wait on them. */
export class Poller extends Service {
  /** Grows when an action has changed what several views show. They watch it and reload. */
  @tracked accessor triggerReload = 0;

  private intervals: PollerInterval[] = [];
  private path: string | undefined;

  constructor(app: App) {
    super(app);

    this.onDestroy(this.use(Router).onDidTransition(() => this.followRoute()));
    this.onDestroy(() => this.resetIntervals());
  }

  /** A timer found by its name keeps its own interval. */
  getInterval({ interval, name }: IntervalKey): PollerInterval {
    this.followRoute();

    const found = this.intervals.find((timer) => (name ? timer.name === name : timer.interval === interval));
    if (found) return found;

    const timer = new PollerInterval(interval, name);
    this.intervals.push(timer);

    return timer;
  }

  resetIntervals(): void {
    for (const timer of this.intervals.splice(0)) timer.stop();
  }

  triggerReloads(): void {
    this.triggerReload += 1;
  }

  /** A new page may ask for its timers before the router has announced it, so both look at the path. */
  private followRoute(): void {
    const path = this.use(Router).current?.path;

    if (path !== this.path) this.resetIntervals();
    this.path = path;
  }
}
