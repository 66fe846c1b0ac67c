import { isRefusal } from '@core/errors/server-error';
import { GapWatch } from '@core/tasks/gap-watch';
import type { Flow, Run } from '@core/tasks/run';
import { Task } from '@core/tasks/task';
import { untracked } from 'mobx';

/**
 * A request that nobody made in so many words: a view read something that was missing. It goes out after the render.
 * An outage is told to the user while such a view is showing, and a later view asks again. A refusal means that
 * there is nothing for this user to see.
 */
export class OnDemandLoad {
  private readonly task: Task;
  private readonly gapWatch: GapWatch;
  private isScheduled = false;

  constructor(owner: object, request: () => Run<unknown> | Flow<unknown>) {
    this.gapWatch = new GapWatch(owner, () => this.startSoon());

    this.task = new Task(owner, {}, function* (): Flow {
      try {
        yield* request();
      } catch (failure) {
        if (!isRefusal(failure)) throw failure;
      }
    });
  }

  /** Called by every read of what is missing. */
  want(): void {
    const state = untracked(() => this.task.last?.state);
    if (state === 'succeeded') return;

    if (!state || (state === 'failed' && !this.gapWatch.value.arePresent)) this.startSoon();
    this.gapWatch.value.join();
  }

  private startSoon(): void {
    if (this.isScheduled) return;
    this.isScheduled = true;

    queueMicrotask(() => {
      this.isScheduled = false;
      this.task.start();
      this.gapWatch.follow(this.task.last);
    });
  }
}
