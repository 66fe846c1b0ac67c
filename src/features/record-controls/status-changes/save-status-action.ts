import type { Flow } from '@core/tasks/run';
import { saveAction } from '@data/persistence/save-action';
import type { BaseModel } from '@data/records/base-model';

/**
 * Saves a record that changes the status of another, and loads that one's new history with the response. If it is refused, it
 * is removed from the store.
 */
export function saveStatusAction<Action extends BaseModel & { statusChangeIncludes?: readonly string[] }>(
  action: Action,
  subject: BaseModel,
): Flow<Action> {
  return saveAction(action, () => subject.reload(), {}, { include: action.statusChangeIncludes ?? [] });
}
