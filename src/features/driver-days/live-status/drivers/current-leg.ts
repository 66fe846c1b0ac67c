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
  /** With a load, to where it is taken; else back for the next one. */
  isHeadedToDestination: boolean;
  since: Maybe<Date>;
}

/**
 * From the ticket on, a truck takes its load to the destination, and from the unloading on it goes back for the next
 * one. Before the first ticket it is on its way to the start of the shift.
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
