import { ServerError } from '@core/errors/server-error';
import { raiseUnhandled } from '@core/tasks/failure-reporter';
import type { Task } from '@core/tasks/task';
import { reporterOf } from '@core/tasks/task-owner';

/** Starts a load whose failure its screen shows. A refusal needs no more than that; anything else is our own fault. */
export function startShown<T, Args extends unknown[]>(
  owner: object,
  task: Task<T, Args>,
  ...args: Args
): void {
  task.performUnlinked(...args).wait((outcome) => {
    if (outcome.state === 'failed' && !(outcome.error instanceof ServerError)) {
      (reporterOf(owner) ?? raiseUnhandled)(outcome.error);
    }
  });
}
