import type { Owner } from '@core/services/owner';
import { StoreRecord } from '@core/store/store-record';
import { Store } from '@data/store/store';
import type { Zone } from '@lib/dates/zone';
import type { Maybe } from '@lib/values/presence';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';

interface Zones {
  readonly timeZoneId?: Maybe<Zone>;
  /** What the server says for a plan that may have no zone of its own. Light copies and new plans lack it. */
  readonly goodEnoughTimeZoneId?: Maybe<Zone>;
  /** A site's, and a time card's. */
  readonly addressTimeZoneId?: Maybe<Zone>;
  /** An organization's. */
  readonly defaultTimeZoneId?: Maybe<Zone>;
}

/** Whatever can say where it takes place: it has a zone, or can ask which pages are open. */
export type Placed = Zones & (Pick<Owner, 'use'> | { readonly timeZoneId: Zone });

/**
 * Whose clock holds. The days and times of a record are reckoned, typed and sent in this zone, whoever reads them.
 *
 * | Record | Zone |
 * |---|---|
 * | a plan, its segments, crew and changes of schedule | its own, else its job site's |
 * | a shift, its check-ins, tickets and time cards | the shift's |
 * | a driver day, time sheet, meeting, incident, rate | its own |
 * | a lineup, an equipment move, a certification | the branch's, by which their pages cut the days |
 * | a payroll day | the branch's |
 * | an absence | that of the organization to which the person or machine belongs |
 * | anything without one | that of the place whose pages are open |
 *
 * `readersZone` is for what belongs to no place, such as the time at which something was recorded, and for lists whose days are
 * the reader's: reports, meetings, approvals of time cards, tenders, trips by lane, drivers who are busy, crews to copy from.
 */
export function zoneOf(record: Placed): Zone {
  const own = record.goodEnoughTimeZoneId || record.timeZoneId;
  const ofPlace = own || record.addressTimeZoneId || record.defaultTimeZoneId;

  return ofPlace || ('use' in record ? zoneAround(record) : record.timeZoneId);
}

function zoneAround(record: Pick<Owner, 'use'>): Zone {
  const site =
    record instanceof StoreRecord &&
    record.isA('job-production-plan') &&
    record.use(Store).peek('job-site', record.jobSiteId);

  return (site && site.addressTimeZoneId) || record.use(NavHierarchy).timeZoneId;
}
