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

/** The fields of a criterion "within so far of this address". An update sends them together. */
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

/** An address means nothing without a radius, nor a radius without an address. */
export function isCompleteCriterion(address: Maybe<string>, meters: Maybe<number>): boolean {
  return isPresent(address) === isPresent(meters);
}
