import type { Flow } from '@core/tasks/run';
import { saveAction } from '@data/persistence/save-action';
import type { BaseModel } from '@data/records/base-model';

/** Saves an action record so that the response brings its subject's new history. A refused action is dropped. */
export function saveStatusAction<Action extends BaseModel & { statusChangeIncludes?: readonly string[] }>(
  action: Action,
  subject: BaseModel,
): Flow<Action> {
  return saveAction(action, () => subject.reload(), {}, { include: action.statusChangeIncludes ?? [] });
}
