import { meta } from '@core/store/fields';
import { lightCopy } from '@data/records/record';
import type { Maybe } from '@lib/values/presence';

/** A trucker that has lately accepted its first tender in a year. */
export class NewlyActiveTrucker extends lightCopy(
  'newly-active-truckers',
  'trucker',
  ['companyName', 'defaultTimeZoneId'],
  { meta: meta<{ earliest_tender_accepted_at_within_previous_year: string | null }>() },
) {
  /** Present once it was loaded with this meta key. */
  get earliestTenderAcceptedAtWithinPreviousYear(): Maybe<string> {
    return this.meta.earliest_tender_accepted_at_within_previous_year;
  }
}
