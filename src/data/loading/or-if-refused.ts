import { isRefusal } from '@core/errors/server-error';
import type { Flow, Work } from '@core/tasks/run';

/** For what not everybody may see, or what may not be there: a refusal brings `none`, while an outage fails. */
export function* orIfRefused<T, None>(load: Work<T>, none: None): Flow<T | None> {
  try {
    return yield* load;
  } catch (failure) {
    if (isRefusal(failure)) return none;
    throw failure;
  }
}
