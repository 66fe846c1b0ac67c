import type { RecordOf } from '@core/store/record-types';
import type { Store } from '@data/store/store';
import type { Maybe } from '@lib/values/presence';

/**
 * Returns a shift's tickets from the store. It uses `peek` for the trips, because reading `ticket.trip` would load the trips of
 * all other tickets.
 */
export const ticketsOfShift = (store: Store, shiftId: Maybe<string>): RecordOf<'material-transaction'>[] =>
  store
    .peekAll('material-transaction')
    .filter(({ tripId }) => store.peek('trip', tripId)?.tenderJobScheduleShiftId === shiftId);
