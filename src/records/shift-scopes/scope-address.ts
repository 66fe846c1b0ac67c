import { number, string } from '@core/store/fields';
import type { Zone } from '@lib/dates/zone';
import { metersToMiles } from '@lib/units/distance';
import { isPresent, type Maybe } from '@lib/values/presence';

const ADDRESS_FIELDS = {
  Address: string(),
  AddressProximityMeters: number(),
  AddressFormatted: string(),
  AddressLatitude: number(),
  AddressLongitude: number(),
  AddressCity: string(),
  AddressStateCode: string(),
  AddressTimeZoneId: string<Zone>(),
  AddressPlaceId: string(),
};

type Prefixed<Prefix extends string> = {
  [Suffix in keyof typeof ADDRESS_FIELDS as `${Prefix}${Suffix}`]: (typeof ADDRESS_FIELDS)[Suffix];
};

export interface ScopeCoordinates {
  latitude: Maybe<number>;
  longitude: Maybe<number>;
}

/** Declares the fields for "within 10 miles of this address". An update sends all of them together. */
export function scopeAddressFields<Prefix extends string>(prefix: Prefix): Prefixed<Prefix> {
  const fields = Object.entries(ADDRESS_FIELDS).map(([suffix, field]) => [
    `${prefix}${suffix}`,
    { ...field, sentWith: prefix },
  ]);
  return Object.fromEntries(fields) as Prefixed<Prefix>;
}

export function milesText(meters: Maybe<number>): string | null {
  return metersToMiles(meters)?.toFixed(2) ?? null;
}

/** Whether both the address and the distance are set, or neither. */
export function isCompleteCriterion(address: Maybe<string>, meters: Maybe<number>): boolean {
  return isPresent(address) === isPresent(meters);
}
