import type { RecordOf } from '@core/store/record-types';
import type { Maybe } from '@lib/values/presence';

/** Returns who worked a shift, and with what. If its time card names another driver or trailer, that is the right one. */
export function shiftResources(
  shift: Maybe<RecordOf<'tender-job-schedule-shift'>>,
  timeCard: Maybe<RecordOf<'time-card'>>,
) {
  return {
    driver: timeCard?.driver ?? shift?.sellerOperationsContact,
    trailer: timeCard?.trailer ?? shift?.trailer,
    tractor: shift?.tractor,
  };
}
