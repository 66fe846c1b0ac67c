import { useService } from '@core/services/use-service';
import type { RecordName, RecordOf } from '@core/store/record-types';
import { useComputedTask } from '@core/views/use-computed-task';
import type { Maybe } from '@lib/values/presence';
import { Store } from '../store/store';

/** The record behind an id, such as a filter's: the held one, else fetched, and returned on arrival. */
export function useRecord<Name extends RecordName>(
  type: Name,
  id: Maybe<string>,
): RecordOf<Name> | undefined {
  const store = useService(Store);

  const { current: found } = useComputedTask([type, id], function* () {
    // A cleared query parameter can come back from an old address as the text "null".
    if (!id || id === 'null') return undefined;
    return store.peek(type, id) ?? (yield* store.find(type, id));
  });

  return store.peek(type, id) ?? found.value;
}
