import type { RecordOf } from '@core/store/record-types';
import type { Store } from '@data/store/store';
import type { Maybe } from '@lib/values/presence';

/** Of the tickets in the store. Peeking at their trips spares fetching those of all other tickets. */
export const ticketsOfShift = (store: Store, shiftId: Maybe<string>): RecordOf<'material-transaction'>[] =>
  store
    .peekAll('material-transaction')
    .filter(({ tripId }) => store.peek('trip', tripId)?.tenderJobScheduleShiftId === shiftId);
