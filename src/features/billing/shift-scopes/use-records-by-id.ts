import { useService } from '@core/services/use-service';
import type { RecordName } from '@core/store/record-types';
import { useComputedTask } from '@core/views/use-computed-task';
import { FindAndLoadMissing } from '@data/caches/find-and-load-missing';
import type { Query } from '@data/server/query';

/** Asks the server only for the records that the store lacks. */
export function useRecordsById<Name extends RecordName>(type: Name, ids: readonly string[], query?: Query) {
  const loader = useService(FindAndLoadMissing);

  return useComputedTask(ids, (wanted) => loader.all(type, wanted, query));
}
