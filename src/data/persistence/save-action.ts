import { errorObjectsOf, isRefusal, refusal } from '@core/errors/server-error';
import type { WritableValues } from '@core/reactive/assign';
import { enteredIn, type Flow, type Run } from '@core/tasks/run';
import { settled } from '@core/tasks/waits';
import { isPresent } from '@lib/values/presence';
import type { BaseModel } from '../records/base-model';
import { type SaveOptions, saveValues } from './save-values';
import { Tries } from './tries';

export interface ActionOptions extends SaveOptions {
  /** Set this if the code has written the comment. If the other record has the wanted status already, nothing is lost then. */
  isAutomatic?: boolean;
}

/**
 * Saves a record that changes another one, such as an approval. After a refusal, `reload` reads the other record again, because
 * a colleague may have been quicker. If the other record has the wanted status already, this succeeds, unless the user has
 * written a comment that would be lost.
 */
export function* saveAction<Action extends BaseModel>(
  action: Action,
  reload: () => Run<unknown>,
  values?: WritableValues<NoInfer<Action>>,
  { isAutomatic = false, ...options }: ActionOptions = {},
): Flow<Action> {
  Object.assign(action, values);
  // One link points at the record to change. A second link is the reason that the user chose.
  const hasWords =
    Object.values(action.changedAttributes()).some(
      ([, value]) => typeof value === 'string' && isPresent(value),
    ) || action.changedRelationships().length > 1;

  try {
    // If no response comes, the next try just sends the action again. The server does not change a status twice. So the user is
    // not told to look first whether it was saved.
    return yield* enteredIn(new Tries(), () => saveValues(action, {}, options));
  } catch (failure) {
    if (isRefusal(failure)) yield* settled(reload());
    if (errorObjectsOf(failure).some(({ detail }) => !/cannot change from (\S+) to \1\b/.test(detail)))
      throw failure;

    if (isAutomatic || !hasWords) return action;
    throw refusal('This has been done already, so what you entered here may not have been saved.');
  }
}
