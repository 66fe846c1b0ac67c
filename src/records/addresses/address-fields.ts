import { boolean, string } from '@core/store/fields';

type TextSuffix = '' | 'Formatted' | 'Latitude' | 'Longitude' | 'TimeZoneId' | 'PlaceId';
type FlagName<Prefix extends string> =
  | `skip${Capitalize<Prefix>}Geocoding`
  | `is${Capitalize<Prefix>}FormattedAddress`;

type AddressFields<Prefix extends string> = Record<`${Prefix}${TextSuffix}`, typeof string> &
  Record<FlagName<Prefix>, ReturnType<typeof flag>>;

const flag = (isOn: boolean) => boolean({ default: isOn });

/** The names of the fields that hold the address called `prefix`. */
export function addressFieldNames(prefix: string) {
  const capitalized = prefix.charAt(0).toUpperCase() + prefix.slice(1);

  return {
    coordinates: `${prefix}Coordinates`,
    placeId: `${prefix}PlaceId`,
    skipGeocoding: `skip${capitalized}Geocoding`,
    isFormattedAddress: `is${capitalized}FormattedAddress`,
  };
}

/** The fields of an address called `prefix`, to spread into a declaration. */
export function addAddressFields<Prefix extends string>(
  prefix: Prefix,
  { defaultSkipAddressGeocoding = true, defaultIsAddressFormattedAddress = false } = {},
): AddressFields<Prefix> {
  const names = addressFieldNames(prefix);

  return {
    [prefix]: string,
    [`${prefix}Formatted`]: string,
    [`${prefix}Latitude`]: string,
    [`${prefix}Longitude`]: string,
    [`${prefix}TimeZoneId`]: string,
    [names.placeId]: string,
    [names.skipGeocoding]: flag(defaultSkipAddressGeocoding),
    [names.isFormattedAddress]: flag(defaultIsAddressFormattedAddress),
  } as AddressFields<Prefix>;
}
