import { useService } from '@core/services/use-service';
import type { RecordName, RecordOf } from '@core/store/record-types';
import { useComputedTask } from '@core/views/use-computed-task';
import type { Maybe } from '@lib/values/presence';
import { Store } from '../store/store';

/**
 * Returns the record with this id. If the store does not have it, this fetches it, returns undefined meanwhile, and redraws
 * the view when it arrives.
 */
export function useRecord<Name extends RecordName>(
  type: Name,
  id: Maybe<string>,
): RecordOf<Name> | undefined {
  const store = useService(Store);

  const { current: fetched } = useComputedTask([type, id], function* () {
    // Old links may hold the text "null" for a filter that was cleared.
    if (!id || id === 'null') return undefined;
    return store.peek(type, id) ?? (yield* store.find(type, id));
  });

  return store.peek(type, id) ?? fetched.value;
}
