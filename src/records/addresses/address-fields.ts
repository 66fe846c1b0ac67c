import { boolean, string } from '@core/store/fields';

type TextSuffix = '' | 'Formatted' | 'Latitude' | 'Longitude' | 'TimeZoneId' | 'PlaceId';
type FlagName<Prefix extends string> =
  | `skip${Capitalize<Prefix>}Geocoding`
  | `is${Capitalize<Prefix>}FormattedAddress`;

type AddressFields<Prefix extends string> = Record<`${Prefix}${TextSuffix}`, typeof string> &
  Record<FlagName<Prefix>, ReturnType<typeof flag>>;

const flag = (isOn: boolean) => boolean({ default: isOn });

/** The fields of an address called `prefix`, to spread into a declaration. */
export function addAddressFields<Prefix extends string>(
  prefix: Prefix,
  { defaultSkipAddressGeocoding = true, defaultIsAddressFormattedAddress = false } = {},
): AddressFields<Prefix> {
  const capitalized = prefix.charAt(0).toUpperCase() + prefix.slice(1);

  return {
    [prefix]: string,
    [`${prefix}Formatted`]: string,
    [`${prefix}Latitude`]: string,
    [`${prefix}Longitude`]: string,
    [`${prefix}TimeZoneId`]: string,
    [`${prefix}PlaceId`]: string,
    [`skip${capitalized}Geocoding`]: flag(defaultSkipAddressGeocoding),
    [`is${capitalized}FormattedAddress`]: flag(defaultIsAddressFormattedAddress),
  } as AddressFields<Prefix>;
}
