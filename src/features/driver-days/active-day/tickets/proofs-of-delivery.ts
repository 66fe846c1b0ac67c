import type { RecordOf } from '@core/store/record-types';
import { isListed } from '@data/loading/record-list';
import type { Store } from '@data/store/store';

/** Returns the events that prove where and when the loads of these tickets were delivered, as far as they are loaded. */
export function proofsOfDelivery(store: Store, ticketIds: readonly string[]): RecordOf<'site-event'>[] {
  return store
    .peekAll('site-event')
    .filter(
      (event) =>
        isListed(event) && event.isProofOfDelivery && ticketIds.includes(event.materialTransactionId ?? ''),
    );
}
