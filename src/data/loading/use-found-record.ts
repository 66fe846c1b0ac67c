import { useService } from '@core/services/use-service';
import type { RecordName, RecordOf } from '@core/store/record-types';
import { useComputedTask } from '@core/views/use-computed-task';
import type { Maybe } from '@lib/values/presence';
import { Store } from '../store/store';
import { orIfRefused } from './or-if-refused';

/**
 * Like `useRecord`, but for an id from an old link or an earlier choice. Its record may be deleted, or hidden from this user. Then
 * `isMissing` is true, and the user gets no notice about it.
 */
export function useFoundRecord<Name extends RecordName>(
  type: Name,
  id: Maybe<string>,
): { record: RecordOf<Name> | undefined; isMissing: boolean } {
  const store = useService(Store);

  const record = store.peek(type, id);

  // The record may also leave the store later, when a list finds out that a colleague has deleted it. This then looks again.
  const isFound = useComputedTask([type, id, !!record], function* () {
    // Old links may hold the text "null" for a filter that was cleared.
    if (!id || id === 'null' || store.peek(type, id)) return true;
    return Boolean(yield* orIfRefused(store.find(type, id), undefined));
  }).current.value;

  return { record, isMissing: !record && isFound === false };
}
