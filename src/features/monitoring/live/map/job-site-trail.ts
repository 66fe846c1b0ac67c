import type { Numeric } from '@lib/numbers/parse-number';
import { haversineDistance } from '@lib/units/distance';
import { type LatLng, latLngOf } from '@platform/maps/geometry';

const AT_JOB_SITE_METERS = 10;
const MOVED_METERS = 5;

type PositionReport = readonly [at: string, position: readonly [latitude: Numeric, longitude: Numeric]];

export function metersBetween(from: LatLng, to: LatLng): number {
  return haversineDistance([from.lng, from.lat], [to.lng, to.lat], 'km') * 1000;
}

export interface TrailPoint extends LatLng {
  at: string;
  /** The distance from the point before it. For the first point, it is the distance from the job site's address. */
  movedByMeters: number;
  /** The length of the trail up to this point, in metres. */
  totalMovement: number;
  /** Whether the job site was at its address. */
  isJobSite: boolean;
}

/** Returns the positions at which the job site has really moved, and those where it was back at its address. */
export function jobSiteTrail(reports: readonly PositionReport[], jobSite: LatLng): TrailPoint[] {
  let [last, totalMovement] = [jobSite, 0];

  return reports.flatMap(([at, [latitude, longitude]]) => {
    const place = latLngOf({ latitude, longitude });
    if (!place) return [];

    const movedByMeters = metersBetween(last, place);
    const isJobSite = metersBetween(jobSite, place) < AT_JOB_SITE_METERS;
    if (movedByMeters <= MOVED_METERS && !isJobSite) return [];

    last = place;
    totalMovement += movedByMeters;
    return { ...place, at, movedByMeters, totalMovement, isJobSite };
  });
}
