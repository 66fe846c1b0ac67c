import type { Owner } from '@core/services/owner';
import { StoreRecord } from '@core/store/store-record';
import { Store } from '@data/store/store';
import type { Zone } from '@lib/dates/zone';
import type { Maybe } from '@lib/values/presence';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';

interface Zones {
  readonly timeZoneId?: Maybe<Zone>;
  /** A plan's own zone, or else one that the server has found for it. Light copies and new plans do not have it. */
  readonly goodEnoughTimeZoneId?: Maybe<Zone>;
  /** The zone of a site or a time card. */
  readonly addressTimeZoneId?: Maybe<Zone>;
  /** The zone of an organization. */
  readonly defaultTimeZoneId?: Maybe<Zone>;
}

/** A record that has a time zone, or that can use the one of the open pages. */
export type Placed = Zones & (Pick<Owner, 'use'> | { readonly timeZoneId: Zone });

/**
 * Returns the time zone of a record. Its days and times are shown, entered and sent in this zone, even if the user is elsewhere.
 *
 * | Record | Zone |
 * |---|---|
 * | a plan, its segments, crew and schedule changes | the plan's, or else its job site's |
 * | a shift, its check-ins, tickets and time cards | the shift's |
 * | a driver day, time sheet, meeting, incident or rate | its own |
 * | a lineup, a machine's move, a certification or a payroll day | the branch's |
 * | an absence | that of the organization to which the person or machine belongs |
 * | anything else | that of the organization or site whose pages are open |
 *
 * Use `readersZone` for times that have no place, such as when a record was changed. Use it also for lists that cover many places:
 * reports, meetings, approvals of time cards, tenders, trips by lane, busy drivers, and crews to copy from.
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
