import { type Instant, startOfMinute, wholeMinutesBetween } from '@lib/dates/instant';
import type { Maybe } from '@lib/values/presence';
import { type AddressedSite, latLngOfSite, milesBetween } from '@platform/maps/geometry';
import type { Sample, TimeRange, Track } from './track';

const PROXIMITY_MILES = 0.4;

/** If a truck leaves a plant and returns within this part of the drive to the job, it was not at the job. */
const BRIDGING_FACTOR = 0.6;

/** A part of a track: a stay near a site, a drive, or a gap without positions. */
export interface LocationFragment extends TimeRange {
  fragment: readonly Sample[];
  durationMinutes: number;
}

/** Returns the time range of some samples. Returns undefined if there are none. */
export function locationFragment(fragment: readonly Sample[]): LocationFragment | undefined {
  const [startAt, endAt] = [fragment[0]?.at, fragment.at(-1)?.at];

  return (
    startAt && endAt && { fragment, startAt, endAt, durationMinutes: wholeMinutesBetween(startAt, endAt) }
  );
}

/** Whether a time lies in the range, compared in whole minutes. The first and the last minute count. */
export function holdsMinuteOf({ startAt, endAt }: TimeRange, at: Instant): boolean {
  return startOfMinute(startAt) <= startOfMinute(at) && startOfMinute(at) <= startOfMinute(endAt);
}

/**
 * Returns a truck's stays near a site. `drivingMinutes` is the drive from there to the job. If it is given, a stay goes on when
 * the truck leaves for a short time. A gap in the positions always ends a stay.
 */
export function proximityFragments(
  { fragments }: Track,
  site: Maybe<AddressedSite>,
  drivingMinutes = 0,
): LocationFragment[] {
  const center = latLngOfSite(site);
  if (!center) return [];

  return fragments.flatMap((samples) => {
    const runs: Sample[][] = [];
    let wasNear = false;

    for (const sample of samples) {
      const isNear = milesBetween(sample, center) < PROXIMITY_MILES;
      const lastAt = runs.at(-1)?.at(-1)?.at;
      const isBackSoon = lastAt && wholeMinutesBetween(lastAt, sample.at) < BRIDGING_FACTOR * drivingMinutes;

      if (isNear && (wasNear || isBackSoon)) runs.at(-1)?.push(sample);
      else if (isNear) runs.push([sample]);
      wasNear = isNear;
    }

    return runs.flatMap((run) => locationFragment(run) ?? []);
  });
}
