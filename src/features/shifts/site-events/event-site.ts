import type { Maybe } from '@lib/values/presence';
import {
  type AddressedSite,
  latLngOf,
  latLngOfSite,
  milesBetween,
  type Point,
} from '@platform/maps/geometry';

const NEARBY_MILES = 3;

/** The nearest of the sites, if it is less than three miles from the point. Of two equally near, the first. */
export function nearbySite<Site extends AddressedSite>(point: Point, sites: readonly Site[]): Maybe<Site> {
  return nearestSite(point, sites, NEARBY_MILES);
}

/** Returns the site nearest to a point. Sites without coordinates are left out. */
export function nearestSite<Site extends AddressedSite>(
  point: Point,
  sites: readonly Site[],
  withinMiles = Infinity,
): Maybe<Site> {
  const from = latLngOf(point);
  if (!from) return undefined;

  let nearest: { site?: Site; miles: number } = { miles: withinMiles };
  for (const site of sites) {
    const to = latLngOfSite(site);
    const miles = to ? milesBetween(from, to) : Infinity;
    if (miles < nearest.miles) nearest = { site, miles };
  }

  return nearest.site;
}
