import { capitalize } from '@lib/text/casing';
import type { Maybe } from '@lib/values/presence';
import { latLngOf } from '@platform/maps/geometry';
import type { FieldName } from '@ui/forms/bound-field';
import type { FormController } from '@ui/forms/form-controller';
import type { AddressPickerProps } from './address-picker-state';
import type { PickedAddress } from './picked-address';

type Texts<Prefix extends string> = Record<
  `${Prefix}${'' | 'Latitude' | 'Longitude' | 'PlaceId'}`,
  Maybe<string>
>;
type FlagName<Prefix extends string> =
  | `skip${Capitalize<Prefix>}Geocoding`
  | `is${Capitalize<Prefix>}FormattedAddress`;

/** The address fields of a record that share a prefix, such as "address" or "companyAddress". */
export type AddressValues<Prefix extends string> = Texts<Prefix> & Record<FlagName<Prefix>, boolean>;

/** Binds an `AddressPicker` to the address fields of a form's model. */
export function addressField<Model extends object, Saved>(
  form: FormController<Model, Saved>,
  prefix: FieldName<Model>,
  options: { label?: string } = {},
): AddressPickerProps {
  const { model } = form;
  const text = form.field(prefix, options);

  return {
    ...text,
    value: readAddress(model, prefix),
    isAddressLocked: Reflect.get(model, `is${capitalize(prefix)}Locked`) === true,
    relaxZooming: form.isNew,
    onResolve: form.waitFor,
    onChange(picked) {
      text.onChange(picked.address as Model[typeof prefix]);
      writeAddress(model, prefix, picked);
    },
  };
}

/** Returns a record's address, or a blank one. Use it in a form that edits a copy of the values. */
export function addressValues<const Prefix extends string>(
  record: Maybe<object>,
  prefix: Prefix,
): AddressValues<Prefix> {
  return fieldsFor(prefix, readAddress(record ?? {}, prefix)) as AddressValues<Prefix>;
}

export function readAddress(model: object, prefix: string): PickedAddress {
  const names = fieldNames(prefix);
  const text = (name: string) => (Reflect.get(model, name) as Maybe<string>) ?? null;
  const coordinates = { latitude: text(names.latitude), longitude: text(names.longitude) };

  return {
    address: text(prefix) ?? '',
    coordinates,
    placeId: text(names.placeId),
    // If the record has no position, there is none to keep. Then the server looks the address up.
    skipGeocoding: Reflect.get(model, names.skipGeocoding) === true && latLngOf(coordinates) !== null,
    isAddressFormattedAddress: Reflect.get(model, names.isFormattedAddress) === true,
  };
}

/** Writes the address into those fields that the model has. */
export function writeAddress(model: object, prefix: string, picked: PickedAddress): void {
  if (Reflect.get(model, 'isDeleted') === true) return;

  for (const [name, value] of Object.entries(fieldsFor(prefix, picked))) {
    if (name in model) Reflect.set(model, name, value);
  }
}

function fieldsFor(prefix: string, picked: PickedAddress): Record<string, unknown> {
  const names = fieldNames(prefix);

  return {
    [prefix]: picked.address,
    [names.latitude]: picked.coordinates?.latitude?.toString() ?? null,
    [names.longitude]: picked.coordinates?.longitude?.toString() ?? null,
    [names.placeId]: picked.placeId,
    [names.skipGeocoding]: picked.skipGeocoding,
    [names.isFormattedAddress]: picked.isAddressFormattedAddress,
    // Without this field, a job site would be saved without its new pin if its text is unchanged.
    ...(prefix === 'address' && { addressLockingPending: picked.skipGeocoding }),
  };
}

function fieldNames(prefix: string) {
  return {
    latitude: `${prefix}Latitude`,
    longitude: `${prefix}Longitude`,
    placeId: `${prefix}PlaceId`,
    skipGeocoding: `skip${capitalize(prefix)}Geocoding`,
    isFormattedAddress: `is${capitalize(prefix)}FormattedAddress`,
  };
}
