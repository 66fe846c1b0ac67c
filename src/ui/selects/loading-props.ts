import type { Loadable } from '@core/tasks/loadable';
import type { SelectLook } from './select';

/** For a select whose options load: a failure shows in the open list, and opening it tries again. */
export function loadingProps({ isLoading, errors, retry }: Loadable<unknown>): SelectLook {
  const [failure] = errors;

  return failure
    ? { emptyText: `Could not load the choices: ${failure.detail}`, onOpen: retry }
    : { isLoading };
}
