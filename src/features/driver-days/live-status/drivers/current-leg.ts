import type { RecordOf } from '@core/store/record-types';
import { latest } from '@lib/dates/compare-dates';
import type { Maybe } from '@lib/values/presence';
import type { AddressedSite } from '@platform/maps/geometry';

type Site = AddressedSite & { id: string; name: Maybe<string> };
type SiteEvent = Pick<RecordOf<'site-event'>, 'eventAt' | 'eventType' | 'eventKind'>;

interface HauledShift {
  startAt: Maybe<Date>;
  lastMaterialTransaction?: Maybe<{
    transactionAt: Maybe<Date>;
    trip: Maybe<{ origin: Maybe<Site>; destination: Maybe<Site> }>;
  }>;
  jobScheduleShift: Maybe<{ startSite: Maybe<Site> }>;
}

/** The drive that a truck is on. */
export interface Leg {
  to: Site;
  /** True on the way to the destination with a load. False on the way back for the next one. */
  isHeadedToDestination: boolean;
  since: Maybe<Date>;
}

/**
 * After a ticket, the truck drives to the destination. After unloading, it goes back for the next load. Before the first
 * ticket, it is on its way to the shift's start site.
 */
export function currentLeg(shift: HauledShift, events: readonly SiteEvent[]): Leg | undefined {
  const ticket = shift.lastMaterialTransaction;
  const startSite = shift.jobScheduleShift?.startSite;
  if (!ticket?.trip)
    return startSite ? { to: startSite, isHeadedToDestination: false, since: null } : undefined;

  const { transactionAt, trip } = ticket;
  const unloadedAt = latest(
    events
      .filter(
        ({ eventAt, eventType, eventKind }) =>
          eventKind === 'unload' &&
          eventType !== 'arrive_site' &&
          eventAt &&
          transactionAt &&
          eventAt > transactionAt,
      )
      .map(({ eventAt }) => eventAt),
  );
  const to = unloadedAt ? trip.origin : trip.destination;

  return to ? { to, isHeadedToDestination: !unloadedAt, since: unloadedAt ?? transactionAt } : undefined;
}
