import type { Owner } from '@core/services/owner';
import type { RecordName, RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { orIfFailed } from './or-if-refused';
import { QueryAll } from './query-all';

/**
 * Call this after a load if the list shows all records of the store that seem to belong to it. Another page may have loaded some
 * of them before a colleague changed them. This reloads those that the load did not return, so that they leave the list.
 */
export function* reloadOthers<Name extends RecordName>(
  owner: Pick<Owner, 'use'>,
  type: Name,
  { shown, returned }: Record<'shown' | 'returned', readonly RecordOf<Name>[]>,
): Flow {
  const others = shown.filter((record) => !record.isNew && !returned.includes(record));
  const ids = others.map(({ id }) => id);

  yield* orIfFailed(owner.use(QueryAll).byIds(type, ids), undefined);
}
