import type { Run } from '@core/tasks/run';
import { saveValues } from '@data/persistence/save-values';
import type { BaseModel } from '@data/records/base-model';

/** Saves an action record so that the response brings its subject's new history. A refused action is dropped. */
export function saveStatusAction<Action extends BaseModel & { statusChangeIncludes?: readonly string[] }>(
  action: Action,
): Run<Action> {
  return saveValues(action, {}, { include: action.statusChangeIncludes ?? [] });
}
