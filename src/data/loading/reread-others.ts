import type { Flow, Work } from '@core/tasks/run';
import type { BaseModel } from '../records/base-model';
import { orIfFailed } from './or-if-refused';

/**
 * Reads the shown records again that a load did not return. Call this after the load if a screen shows its records from the store.
 *
 * Example: the user looks at Monday, and then at the whole week. Meanwhile, a colleague has moved one of Monday's plans to next month.
 * The load of the week does not return this plan, so it would still show on Monday.
 */
export function* rereadOthers(
  { shown, returned }: Record<'shown' | 'returned', readonly BaseModel[]>,
  readByIds: (ids: readonly string[]) => Work<unknown>,
): Flow {
  const current = new Set(returned);
  const others = shown.filter((record) => !record.isNew && !current.has(record));

  // If this fails, the records stay as they are until the next load.
  if (others.length > 0) yield* orIfFailed(readByIds(others.map(({ id }) => id)), undefined);
}
