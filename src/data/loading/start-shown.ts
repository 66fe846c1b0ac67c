import { ServerError } from '@core/errors/server-error';
import type { Owner } from '@core/services/owner';
import { FailureReporter } from '@core/tasks/failure-reporter';
import type { Task } from '@core/tasks/task';

/** Starts a load whose failure its screen shows. A refusal needs no more than that; anything else is our own fault. */
export function startShown<T, Args extends unknown[]>(
  owner: Owner,
  task: Task<T, Args>,
  ...args: Args
): void {
  task.performUnlinked(...args).wait((outcome) => {
    if (outcome.state === 'failed' && !(outcome.error instanceof ServerError)) {
      owner.use(FailureReporter).report(outcome.error);
    }
  });
}
