import { useService } from '@core/services/use-service';
import type { RecordName, RecordOf } from '@core/store/record-types';
import type { Loadable } from '@core/tasks/loadable';
import { useComputedTask } from '@core/views/use-computed-task';
import { QueryAll } from '@data/loading/query-all';
import { Fetch } from '@data/persistence/fetch';
import type { BaseModel } from '@data/records/base-model';
import type { Query } from '@data/server/query';

export function useAll<Name extends RecordName>(type: Name, query: Query = {}): Loadable<RecordOf<Name>[]> {
  const queryAll = useService(QueryAll);

  return useComputedTask(JSON.stringify([type, query]), () => queryAll.perform(type, query));
}

/** Loads one value of the metadata that the server has for a type of record. */
export function useTopMeta<Value>(model: BaseModel, key: string): Loadable<Value | undefined> {
  const fetch = useService(Fetch);

  return useComputedTask([model.modelName, key], function* () {
    return (yield* fetch.topMeta(model.modelName))[key] as Value | undefined;
  });
}
