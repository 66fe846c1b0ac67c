import { isRefusal } from '@core/errors/server-error';
import type { WritableValues } from '@core/reactive/assign';
import type { Flow, Run } from '@core/tasks/run';
import { settled } from '@core/tasks/waits';
import type { BaseModel } from '../records/base-model';
import { type SaveOptions, saveValues } from './save-values';

/**
 * Saves a record that changes another one, such as an approval. Where that is refused, a colleague may have been quicker, so
 * `reload` reads the other record again: the page must not go on offering what has been decided.
 */
export function* saveAction<Action extends BaseModel>(
  action: Action,
  reload: () => Run<unknown>,
  values?: WritableValues<NoInfer<Action>>,
  options?: SaveOptions,
): Flow<Action> {
  try {
    return yield* saveValues(action, values, options);
  } catch (failure) {
    if (isRefusal(failure)) yield* settled(reload());
    throw failure;
  }
}
