import type { App } from '@core/services/app';
import type { RecordName, RecordOf } from '@core/store/record-types';
import { type ComputedTask, computedTask } from '@core/tasks/computed-task';
import { Store } from '@data/store/store';
import { isBlank, type Maybe } from '@lib/values/presence';

/**
 * Returns the record with an id that is stored in a plain field. It is loaded when a view reads it, and again when the id
 * changes.
 */
export function foundById<Name extends RecordName>(
  owner: { app: App },
  type: Name,
  readId: () => Maybe<string | number>,
): ComputedTask<RecordOf<Name> | undefined> {
  return computedTask(owner, readId, function* (id) {
    return isBlank(id) ? undefined : yield* owner.app.use(Store).find(type, String(id));
  });
}
