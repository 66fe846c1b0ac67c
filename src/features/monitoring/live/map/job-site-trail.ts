import type { Numeric } from '@lib/numbers/parse-number';
import { haversineDistance } from '@lib/units/distance';
import { type LatLng, latLngOf } from '@platform/maps/geometry';

const AT_JOB_SITE_METERS = 10;
const MOVED_METERS = 5;

type PositionReport = readonly [at: string, position: readonly [latitude: Numeric, longitude: Numeric]];

export function metersBetween(from: LatLng, to: LatLng): number {
  return haversineDistance([from.lng, from.lat], [to.lng, to.lat], 'km') * 1000;
}

/** Returns the positions at which the job site has really moved, and those where it was back at its address. */
export function jobSiteTrail(
  reports: readonly PositionReport[],
  jobSite: LatLng,
): (LatLng & { at: string })[] {
  let last = jobSite;

  return reports.flatMap(([at, [latitude, longitude]]) => {
    const place = latLngOf({ latitude, longitude });
    if (!place) return [];
    if (metersBetween(last, place) <= MOVED_METERS && metersBetween(jobSite, place) >= AT_JOB_SITE_METERS)
      return [];

    last = place;
    return { ...place, at };
  });
}
