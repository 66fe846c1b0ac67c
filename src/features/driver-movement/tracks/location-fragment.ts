import { type Instant, startOfMinute, wholeMinutesBetween } from '@lib/dates/instant';
import type { Maybe } from '@lib/values/presence';
import { type AddressedSite, latLngOfSite, milesBetween } from '@platform/maps/geometry';
import type { Sample, TimeRange, Track } from './track';

const PROXIMITY_MILES = 0.4;

/** A truck that leaves a plant and returns within this share of the drive to the job has not been there. */
const BRIDGING_FACTOR = 0.6;

/** A run of samples with a meaning: a stay near a site, a drive, or a gap in the recording. */
export interface LocationFragment extends TimeRange {
  fragment: readonly Sample[];
  durationMinutes: number;
}

/** Returns undefined without samples. */
export function locationFragment(fragment: readonly Sample[]): LocationFragment | undefined {
  const [startAt, endAt] = [fragment[0]?.at, fragment.at(-1)?.at];

  return (
    startAt && endAt && { fragment, startAt, endAt, durationMinutes: wholeMinutesBetween(startAt, endAt) }
  );
}

/** To the minute, both ends included. */
export function holdsMinuteOf({ startAt, endAt }: TimeRange, at: Instant): boolean {
  return startOfMinute(startAt) <= startOfMinute(at) && startOfMinute(at) <= startOfMinute(endAt);
}

/**
 * A truck's stays near a site. Given the minutes of the drive from there to the job, a short excursion does not end a
 * stay. A gap in the recording always does.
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
