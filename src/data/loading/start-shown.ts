import { ServerError } from '@core/errors/server-error';
import { raiseUnhandled } from '@core/tasks/failure-reporter';
import type { Task } from '@core/tasks/task';
import { reporterOf } from '@core/tasks/task-owner';

/**
 * Starts a load for a screen that shows its failures. So a `ServerError` is not reported again. Any other error is a fault in
 * our own code, and is reported.
 */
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
