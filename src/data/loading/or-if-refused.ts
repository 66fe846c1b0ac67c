import { isRefusal, ServerError } from '@core/errors/server-error';
import { type Flow, Run, type Work } from '@core/tasks/run';
import { spawn } from '@core/tasks/spawn';
import { race, sleep } from '@core/tasks/waits';

const LONGEST_WAIT_FOR_HINT_MS = 10_000;

/** For what not everybody may see, or what may not be there: a refusal brings `none`, while an outage fails. */
export function* orIfRefused<T, None>(load: Work<T>, none: None): Flow<T | None> {
  try {
    return yield* load;
  } catch (failure) {
    if (isRefusal(failure)) return none;
    throw failure;
  }
}

/**
 * For what only helps, such as a hint, a warning or a default. Whatever the server says, and if it says nothing for ten
 * seconds, the work goes on as if nothing were known.
 */
export function* orIfFailed<T, None>(load: Work<T>, none: None): Flow<T | None> {
  try {
    const loading = load instanceof Run ? load : spawn({}, () => load);
    yield* race([loading, sleep(LONGEST_WAIT_FOR_HINT_MS)]);
    return loading.isSuccessful ? (loading.value as T) : none;
  } catch (failure) {
    if (failure instanceof ServerError) return none;
    throw failure;
  }
}
