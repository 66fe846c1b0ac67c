import { isRefusal, ServerError } from '@core/errors/server-error';
import { type Flow, Run, type Work } from '@core/tasks/run';
import { spawn } from '@core/tasks/spawn';
import { race, sleep } from '@core/tasks/waits';

const HINT_TIMEOUT_MS = 10_000;

/**
 * Returns `none` if the server refuses the load. Use it for data that some users may not see, or that may not exist. An
 * outage still fails.
 */
export function* orIfRefused<T, None>(load: Work<T>, none: None): Flow<T | None> {
  try {
    return yield* load;
  } catch (failure) {
    if (isRefusal(failure)) return none;
    throw failure;
  }
}

/**
 * Returns `none` if the load fails in any way, or takes more than ten seconds. Use it for data that the user can do without,
 * such as a hint, a warning or a default. Errors in our own code still fail.
 */
export function* orIfFailed<T, None>(load: Work<T>, none: None): Flow<T | None> {
  try {
    const loading = load instanceof Run ? load : spawn({}, () => load);
    yield* race([loading, sleep(HINT_TIMEOUT_MS)]);
    return loading.isSuccessful ? (loading.value as T) : none;
  } catch (failure) {
    if (failure instanceof ServerError) return none;
    throw failure;
  }
}
