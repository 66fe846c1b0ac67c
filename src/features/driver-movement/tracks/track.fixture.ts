import { addMinutes } from '@lib/dates/instant';
import type { MovementSegment } from '@records/plans/movements/job-production-plan-driver-movement';
import { type Track, trackOf } from './track';

const MILES_PER_DEGREE = 69.0935;

export const START = new Date('2026-06-10T13:00:00Z');

/** Returns a site that lies this many miles north of the job site. All sites of these tests lie on one road. */
export const siteAt = (miles: number) => ({
  addressLatitude: 41 + miles / MILES_PER_DEGREE,
  addressLongitude: -88,
});
export const JOB_SITE = siteAt(0);

const stamp = (minutes: number) => addMinutes(START, minutes).toISOString().slice(0, 19).replace('T', ' ');

/** Returns a stop or a drive. `from` and `to` are minutes after the start. Every site has the id 3. */
export function segment(
  from: number,
  to: number,
  kind: 'driving' | 'stopped' | 'JobSite' | 'MaterialSite',
  meters = 0,
): MovementSegment {
  const site = kind.endsWith('Site') ? { model_name: kind, site_id: 3 } : {};

  return {
    start_at: stamp(from),
    end_at: stamp(to),
    is_driving: kind === 'driving',
    meters_travelled: meters,
    ...site,
  };
}

/** Returns a track. Each fragment says how many miles from the job site the truck is at each minute: `{ 0: 0, 30: 10 }`. */
export function trackAlong(
  fragments: readonly Readonly<Record<number, number>>[],
  segments: readonly MovementSegment[][] = [],
): Track {
  return trackOf({
    relativeLocationAttributes: ['at', 'latitude', 'longitude', 'miles'],
    relativeLocationFragmentValues: fragments.map((fragment) =>
      Object.entries(fragment).map(([minutes, miles]) => [
        `${stamp(Number(minutes))} UTC`,
        siteAt(miles).addressLatitude,
        JOB_SITE.addressLongitude,
        miles,
      ]),
    ),
    segmentMovementFragments: segments.map((each) => ({ segments: each })),
  });
}
