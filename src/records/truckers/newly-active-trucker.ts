import { meta } from '@core/store/fields';
import { lightCopy } from '@data/records/record';
import type { Maybe } from '@lib/values/presence';

/** A trucker that has recently accepted its first tender in a year. */
export class NewlyActiveTrucker extends lightCopy(
  'newly-active-truckers',
  'trucker',
  ['companyName', 'defaultTimeZoneId'],
  { meta: meta<{ earliest_tender_accepted_at_within_previous_year: string | null }>() },
) {
  /** Undefined unless the request named this meta key. */
  get earliestTenderAcceptedAtWithinPreviousYear(): Maybe<string> {
    return this.meta.earliest_tender_accepted_at_within_previous_year;
  }
}
