import { boolean, string } from '@core/store/fields';
import type { Zone } from '@lib/dates/zone';

type TextSuffix = '' | 'Formatted' | 'Latitude' | 'Longitude' | 'PlaceId';
type FlagName<Prefix extends string> =
  | `skip${Capitalize<Prefix>}Geocoding`
  | `is${Capitalize<Prefix>}FormattedAddress`;

type AddressFields<Prefix extends string> = Record<`${Prefix}${TextSuffix}`, typeof string> &
  Record<`${Prefix}TimeZoneId`, ReturnType<typeof zone>> &
  Record<FlagName<Prefix>, ReturnType<typeof flag>>;

const zone = () => string<Zone>();
const flag = (isOn: boolean, sentWith: string) => boolean({ default: isOn, sentWith });

/**
 * Declares the fields of an address, with names that begin with `prefix`. An update sends the address, its place id and its flags
 * together.
 */
export function addAddressFields<Prefix extends string>(
  prefix: Prefix,
  { defaultSkipAddressGeocoding = true, defaultIsAddressFormattedAddress = false } = {},
): AddressFields<Prefix> {
  const capitalized = prefix.charAt(0).toUpperCase() + prefix.slice(1);
  const part = string({ sentWith: prefix });

  return {
    [prefix]: part,
    [`${prefix}Formatted`]: part,
    [`${prefix}Latitude`]: part,
    [`${prefix}Longitude`]: part,
    [`${prefix}TimeZoneId`]: zone(),
    [`${prefix}PlaceId`]: part,
    [`skip${capitalized}Geocoding`]: flag(defaultSkipAddressGeocoding, prefix),
    [`is${capitalized}FormattedAddress`]: flag(defaultIsAddressFormattedAddress, prefix),
  } as AddressFields<Prefix>;
}
