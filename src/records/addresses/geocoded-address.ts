import { tracked } from '@core/reactive/tracked';
import type { Maybe } from '@lib/values/presence';
import { addressFieldNames } from './address-fields';
import type { Coordinates } from './coordinates';

/** What a picker gives when its marker moves. */
export interface PickedLocation {
  coordinates: Maybe<Coordinates>;
  placeId?: Maybe<string>;
}

/** What a picker gives when an address is typed or chosen. */
export interface PickedAddress extends Partial<PickedLocation> {
  address: Maybe<string>;
  isAddressFormattedAddress?: boolean;
}

/** An address being edited in a form, apart from the record whose fields called `fieldName` it will fill. */
export class GeocodedAddress {
  readonly fieldName: string;

  @tracked accessor address = '';
  @tracked accessor coordinates: Maybe<Coordinates> = null;
  @tracked accessor placeId: Maybe<string> = null;
  @tracked accessor skipGeocoding = false;
  @tracked accessor isAddressFormattedAddress = false;

  constructor({ fieldName = 'address', address }: { fieldName?: string; address?: Maybe<string> } = {}) {
    this.fieldName = fieldName;
    this.address = address ?? '';
  }

  /** The values to assign to the record. */
  get translatedAttributes(): Record<string, unknown> {
    const names = addressFieldNames(this.fieldName);

    return {
      [this.fieldName]: this.address,
      [names.coordinates]: this.coordinates,
      [names.placeId]: this.placeId,
      [names.skipGeocoding]: this.skipGeocoding,
      [names.isFormattedAddress]: this.isAddressFormattedAddress,
    };
  }

  setLocation({ coordinates, placeId }: PickedLocation): void {
    this.coordinates = coordinates;
    this.placeId = placeId ?? null;
    this.skipGeocoding = true;
  }

  setAddress(value: Maybe<string | PickedAddress>): void {
    if (value == null) return this.reset();

    const picked: PickedAddress = typeof value === 'string' ? { address: value } : value;
    const { address, coordinates, placeId = null, isAddressFormattedAddress = false } = picked;

    if (coordinates) this.setLocation({ coordinates, placeId });
    if (address) Object.assign(this, { address, placeId, isAddressFormattedAddress, skipGeocoding: true });
  }

  reset(): void {
    this.address = '';
    this.coordinates = null;
    this.placeId = null;
    this.skipGeocoding = false;
    this.isAddressFormattedAddress = false;
  }
}
