import { type Numeric, toNumber } from '@lib/numbers/parse-number';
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

/** A position as records hold it: numbers or numeric texts, either of which may be missing. */
export interface Point {
  latitude?: Maybe<Numeric>;
  longitude?: Maybe<Numeric>;
}

export interface Coordinates {
  latitude: number;
  longitude: number;
}

/** Anything with the fields of an address. */
export interface AddressedSite {
  addressLatitude?: Maybe<Numeric>;
  addressLongitude?: Maybe<Numeric>;
}

/** Half the side, in degrees, of the square that is shown around a single point. */
const ACCEPTABLE_LAT_LNG_OFFSET = 0.002;

/** Null unless both are numbers. A zero stands for a place that was never found. */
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

/** As the crow flies. */
export function milesBetween(from: LatLng, to: LatLng): number {
  return haversineDistance([from.lng, from.lat], [to.lng, to.lat], 'miles');
}

/** Null unless both have coordinates. */
export function milesBetweenSites(from: Maybe<AddressedSite>, to: Maybe<AddressedSite>): number | null {
  const [start, end] = [latLngOfSite(from), latLngOfSite(to)];

  return start && end && milesBetween(start, end);
}

/** To six decimals, which is about ten centimetres. */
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

/** The smallest box around the points, widened by `margin` degrees on each side. Null without points. */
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
