import { errorObjectsOf, isRefusal, ServerError } from '@core/errors/server-error';
import type { WritableValues } from '@core/reactive/assign';
import { enteredIn, type Flow, type Run } from '@core/tasks/run';
import { settled } from '@core/tasks/waits';
import { isPresent } from '@lib/values/presence';
import type { BaseModel } from '../records/base-model';
import { type SaveOptions, saveValues } from './save-values';

/**
 * Saves a record that changes another one, such as an approval. Where that is refused, a colleague may have been quicker, so
 * `reload` reads the other record again: the page must not go on offering what has been decided. It may also have come to what
 * was wanted already. That is no failure, unless what the user wrote about it would be lost.
 */
export function* saveAction<Action extends BaseModel>(
  action: Action,
  reload: () => Run<unknown>,
  values?: WritableValues<NoInfer<Action>>,
  options?: SaveOptions,
): Flow<Action> {
  Object.assign(action, values);
  // One link names what is changed. Another is a reason.
  const hasWords =
    Object.values(action.changedAttributes()).some(
      ([, value]) => typeof value === 'string' && isPresent(value),
    ) || action.changedRelationships().length > 1;

  try {
    // Another try is simply sent, since the server does not do the same twice.
    return yield* enteredIn(undefined, () => saveValues(action, {}, options));
  } catch (failure) {
    if (isRefusal(failure)) yield* settled(reload());
    if (errorObjectsOf(failure).some(({ detail }) => !/cannot change from (\S+) to \1\b/.test(detail)))
      throw failure;

    if (!hasWords) return action;
    const detail = 'This has been done already, so what you entered here may not have been saved.';
    throw new ServerError([{ status: '409', detail }]);
  }
}
