import { useService } from '@core/services/use-service';
import type { RecordName, RecordOf } from '@core/store/record-types';
import type { ComputedTask } from '@core/tasks/computed-task';
import { useComputedTask } from '@core/views/use-computed-task';
import { QueryAll, type QueryAllQuery } from './query-all';

/**
 * Loads all records of a query for an `observer`, and again when the query changes. So do not put the present time into the query.
 * Otherwise, each render would load it again. Without a query, the list is empty.
 */
export function useQueryAll<Name extends RecordName>(
  type: Name,
  query: QueryAllQuery<RecordOf<Name>> | undefined,
): ComputedTask<RecordOf<Name>[]> {
  const queryAll = useService(QueryAll);

  return useComputedTask(JSON.stringify([type, query]), function* () {
    return query ? yield* queryAll.perform(type, query) : [];
  });
}
