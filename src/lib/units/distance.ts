import { toNumber, type Numeric } from '../numbers/parse-number';
import type { Maybe } from '../values/presence';

export const METERS_PER_MILE = 1609.34;
export const TRUCK_TO_CAR_DRIVING_MINUTES_RATIO = 1 / 0.9;

const EARTH_RADIUS_KM = 6371;

export type LongitudeLatitude = readonly [longitude: number, latitude: number];

export function metersToMiles(meters: Maybe<Numeric>): number | null {
  const number = toNumber(meters);
  return number === null ? null : number / METERS_PER_MILE;
}

/** "12.4 mi" */
export function formatMetersAsMiles(meters: number): string {
  return `${(meters / METERS_PER_MILE).toFixed(1)} mi`;
}

export function milesToMeters(miles: Maybe<Numeric>): number | null {
  const number = toNumber(miles);
  return number === null ? null : number * METERS_PER_MILE;
}

/** Returns the distance in a straight line. In each position, the longitude comes first. */
export function haversineDistance(
  from: LongitudeLatitude,
  to: LongitudeLatitude,
  unit: 'km' | 'miles',
): number {
  const radians = (degrees: number) => (degrees * Math.PI) / 180;
  const haversine = (degrees: number) => Math.sin(radians(degrees) / 2) ** 2;

  const spread =
    haversine(to[1] - from[1]) +
    Math.cos(radians(from[1])) * Math.cos(radians(to[1])) * haversine(to[0] - from[0]);
  const kilometers = 2 * EARTH_RADIUS_KM * Math.asin(Math.min(1, Math.sqrt(spread)));

  return unit === 'km' ? kilometers : (kilometers * 1000) / METERS_PER_MILE;
}

/** Route planners return the time for a car. A truck needs longer. */
export function truckDrivingMinutes(carSeconds: number): number {
  return Math.round((carSeconds / 60) * TRUCK_TO_CAR_DRIVING_MINUTES_RATIO);
}
