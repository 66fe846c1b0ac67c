import { type Numeric, toNumber } from '@lib/numbers/parse-number';
import { sumBy } from '@lib/numbers/statistics';
import { haversineDistance } from '@lib/units/distance';
import type { Maybe } from '@lib/values/presence';

export interface LatLng {
  lat: number;
  lng: number;
}

export interface Bounds {
  north: number;
  south: number;
  east: number;
  west: number;
}

/** A position as records contain it: numbers or texts, and each may be missing. */
export interface Point {
  latitude?: Maybe<Numeric>;
  longitude?: Maybe<Numeric>;
}

export interface Coordinates {
  latitude: number;
  longitude: number;
}

/** A record with an address. */
export interface AddressedSite {
  addressLatitude?: Maybe<Numeric>;
  addressLongitude?: Maybe<Numeric>;
}

/** The map around a single point shows this many degrees in each direction. */
const ACCEPTABLE_LAT_LNG_OFFSET = 0.002;

/** Returns null unless both are numbers. A zero also counts as missing, because it means that the place was not found. */
export function latLngOf(point: Maybe<Point>): LatLng | null {
  const lat = toNumber(point?.latitude);
  const lng = toNumber(point?.longitude);

  return lat && lng ? { lat, lng } : null;
}

export function pointOfSite(site: Maybe<AddressedSite>): Point {
  return { latitude: site?.addressLatitude, longitude: site?.addressLongitude };
}

export function latLngOfSite(site: Maybe<AddressedSite>): LatLng | null {
  return latLngOf(pointOfSite(site));
}

/** Returns the distance in a straight line. */
export function milesBetween(from: LatLng, to: LatLng): number {
  return haversineDistance([from.lng, from.lat], [to.lng, to.lat], 'miles');
}

/** Returns null unless both sites have a position. */
export function milesBetweenSites(from: Maybe<AddressedSite>, to: Maybe<AddressedSite>): number | null {
  const [start, end] = [latLngOfSite(from), latLngOfSite(to)];

  return start && end && milesBetween(start, end);
}

/** Rounds to six decimals, which is about ten centimetres. */
export function coordinatesOf({ lat, lng }: LatLng): Coordinates {
  return { latitude: Number(lat.toFixed(6)), longitude: Number(lng.toFixed(6)) };
}

export function squareAround({ lat, lng }: LatLng): Bounds {
  const offset = ACCEPTABLE_LAT_LNG_OFFSET;
  return { north: lat + offset, south: lat - offset, east: lng + offset, west: lng - offset };
}

export function cornersOf({ north, south, east, west }: Bounds): LatLng[] {
  return [
    { lat: north, lng: east },
    { lat: south, lng: west },
  ];
}

/** Returns the smallest area that contains all points, and `margin` more degrees on each side. Null if there are no points. */
export function boundsOf(points: readonly LatLng[], margin = 0): Bounds | null {
  if (points.length === 0) return null;

  return points.reduce(
    (box, { lat, lng }) => ({
      north: Math.max(box.north, lat + margin),
      south: Math.min(box.south, lat - margin),
      east: Math.max(box.east, lng + margin),
      west: Math.min(box.west, lng - margin),
    }),
    { north: -Infinity, south: Infinity, east: -Infinity, west: Infinity },
  );
}

/**
 * Returns the place after this share of a path's length, and the direction of travel there, in degrees: 0 is north, and 90 is
 * east. Null if the path has no length.
 */
export function placeAlong(
  path: readonly LatLng[],
  share: number,
): { position: LatLng; heading: number } | null {
  const steps = path.slice(1).flatMap((to, index) => {
    const from = path[index] ?? to;
    const miles = milesBetween(from, to);
    return miles > 0 ? { from, to, miles } : [];
  });
  let rest = sumBy(steps, 'miles') * share;

  for (const step of steps) {
    const { from, to, miles } = step;
    if (rest > miles && step !== steps.at(-1)) {
      rest -= miles;
      continue;
    }

    const part = Math.min(rest / miles, 1);
    const [north, east] = [to.lat - from.lat, to.lng - from.lng];
    // Towards the poles, a degree of longitude is shorter.
    const width = Math.cos((from.lat * Math.PI) / 180);

    return {
      position: { lat: from.lat + north * part, lng: from.lng + east * part },
      heading: (Math.atan2(east * width, north) * 180) / Math.PI,
    };
  }

  return null;
}
