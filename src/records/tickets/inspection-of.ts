import type { RecordOf } from '@core/store/record-types';
import type { Store } from '@data/store/store';
import type { Maybe } from '@lib/values/presence';

/** Returns the saved inspection of a ticket, if it is loaded. */
export function inspectionOf(
  store: Store,
  ticketId: Maybe<string>,
): RecordOf<'material-transaction-inspection'> | undefined {
  return store
    .peekAll('material-transaction-inspection')
    .find(({ isNew, materialTransactionId }) => !isNew && materialTransactionId === ticketId);
}
