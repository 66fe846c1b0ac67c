import { minutesBetween, startOfMinute, wholeMinutesBetween } from '@lib/dates/instant';
import { sortBy } from '@lib/lists/sort-by';
import type { Maybe } from '@lib/values/presence';
import { type AddressedSite, latLngOfSite, milesBetween } from '@platform/maps/geometry';
import {
  holdsMinuteOf,
  type LocationFragment,
  locationFragment,
  proximityFragments,
} from '../tracks/location-fragment';
import { encloses, type Sample, type Stretch, type Track } from '../tracks/track';

const MOST_MINUTES_FROM_STAY = 20;

/** A truck's stays at the job site and at the material site. */
export interface Stays {
  atJobSite: readonly LocationFragment[];
  atMaterialSite: readonly LocationFragment[];
}

/** How a truck hauled the load of one ticket. */
export interface Haul {
  origin: LocationFragment | undefined;
  destination: LocationFragment | undefined;
  /** The minutes from leaving the origin to reaching the destination. */
  actualTravelMinutes: number | undefined;
  drivingFragment: LocationFragment | undefined;
  /** The parts of the drive for which no positions were recorded. */
  missingDrivingFragments: LocationFragment[];
  /** The truck's stops on the way. */
  midTripWaitingFragments: Stretch[];
}

/**
 * Returns a truck's stays at both sites. `drivingMinutes` is the drive between them. If the truck leaves the plant for a much
 * shorter time, its stay goes on.
 */
export function staysOf(
  track: Track,
  sites: { jobSite: Maybe<AddressedSite>; materialSite: Maybe<AddressedSite> },
  drivingMinutes: Maybe<number>,
): Stays {
  return {
    atJobSite: proximityFragments(track, sites.jobSite),
    atMaterialSite: proximityFragments(track, sites.materialSite, drivingMinutes ?? 0),
  };
}

export function startsAtJobSite(ticket: { trip?: Maybe<{ originModelName?: Maybe<string> }> }): boolean {
  return ticket.trip?.originModelName?.includes('job-site') ?? false;
}

export function haulOf(track: Track, stays: Stays, ticketAt: Maybe<Date>, isFromJobSite: boolean): Haul {
  const atPlant = ticketAt ? materialSiteStayOf(stays.atMaterialSite, ticketAt, isFromJobSite) : undefined;

  const [origin, destination] = isFromJobSite
    ? [atPlant && stays.atJobSite.findLast(({ endAt }) => endAt < atPlant.startAt), atPlant]
    : [atPlant, atPlant && stays.atJobSite.find(({ startAt }) => startAt > atPlant.endAt)];

  const drive =
    origin &&
    destination &&
    locationFragment(track.samples.filter(({ at }) => origin.endAt < at && at < destination.startAt));

  return {
    origin,
    destination,
    actualTravelMinutes: origin && destination && wholeMinutesBetween(origin.endAt, destination.startAt),
    drivingFragment: drive,
    missingDrivingFragments: drive ? gapsIn(drive, origin, track) : [],
    midTripWaitingFragments: track.stretches.filter(
      ({ is_driving, startAt, endAt }) =>
        drive && !is_driving && holdsMinuteOf(drive, startAt) && holdsMinuteOf(drive, endAt),
    ),
  };
}

/**
 * Returns the stay during which the ticket was made, or else the nearest one. A load from the job gets its ticket before the
 * truck arrives, so its stay comes after the ticket.
 */
function materialSiteStayOf(stays: readonly LocationFragment[], ticketAt: Date, isFromJobSite: boolean) {
  const minutesAway = ({ startAt, endAt }: LocationFragment) =>
    Math.max(minutesBetween(ticketAt, startAt), minutesBetween(endAt, ticketAt));

  return (
    stays.find((stay) => holdsMinuteOf(stay, ticketAt)) ??
    (isFromJobSite
      ? stays.find(({ startAt }) => startAt > ticketAt)
      : sortBy(stays, minutesAway).find((stay) => minutesAway(stay) <= MOST_MINUTES_FROM_STAY))
  );
}

function gapsIn(drive: LocationFragment, origin: LocationFragment, { fragments }: Track): LocationFragment[] {
  return fragments.flatMap(([first], index) => {
    const [before, left] = [fragments[index - 1]?.at(-1), origin.fragment.at(-1)];
    if (!first || !left || !holdsMinuteOf(drive, first.at)) return [];

    return locationFragment([before && before.at >= left.at ? before : left, first]) ?? [];
  });
}

/** Returns a truck's distance from a site at a time, or null if no positions were recorded then. */
export function milesFromSiteAt(
  { fragments }: Track,
  site: Maybe<AddressedSite>,
  at: Maybe<Date>,
): number | null {
  const center = latLngOfSite(site);
  if (!center || !at) return null;

  const recording = fragments.findLast((samples) => {
    const range = locationFragment(samples);
    return range && encloses(range, at);
  });
  const sample = recording && sampleAt(recording, at);

  return sample ? milesBetween(sample, center) : null;
}

function sampleAt(samples: readonly Sample[], at: Date): Sample | undefined {
  const minute = Number(startOfMinute(at));

  return (
    samples.find((sample) => Number(startOfMinute(sample.at)) === minute) ??
    samples.findLast((sample) => sample.at <= at)
  );
}
