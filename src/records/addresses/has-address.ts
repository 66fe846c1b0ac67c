import { boolean, string } from '@core/store/fields';
import { record } from '@data/records/record';
import { isPresent, type Maybe } from '@lib/values/presence';
import { addAddressFields } from './address-fields';
import { briefAddress } from './brief-address';
import { type Coordinates, coordinatesOf, setCoordinates } from './coordinates';

/** A record with a place on the map. The server geocodes `address` unless `skipAddressGeocoding` is set. */
export class HasAddress extends record(
  'has-address',
  {
    ...addAddressFields('address', { defaultSkipAddressGeocoding: false }),
    addressCity: string,
    addressStateCode: string,
    addressLockingPending: boolean({ default: false, sentWith: 'address' }),
  },
  { abstract: true },
) {
  get addressCoordinates(): Coordinates {
    return coordinatesOf(this, 'address');
  }

  set addressCoordinates(coordinates: Maybe<Coordinates>) {
    setCoordinates(this, 'address', coordinates);
  }

  get isAddressGeocoded(): boolean {
    return isPresent(this.addressLatitude) && isPresent(this.addressLongitude);
  }

  /** Undefined until the server has found the address on the map. Otherwise, a missing coordinate would count as 0. */
  get addressLatLng(): { lat: number; lng: number } | undefined {
    if (!this.isAddressGeocoded) return undefined;
    return { lat: Number(this.addressLatitude), lng: Number(this.addressLongitude) };
  }

  get addressBrief(): Maybe<string> {
    return briefAddress(this.address, this.addressCity, this.addressStateCode);
  }

  /** Whether the user has typed the address. Address pickers then keep this text when they find a place for it. */
  get isAddressLocked(): boolean {
    return this.hasOwnAddressText || this.addressLockingPending;
  }

  set isAddressLocked(isLocked: boolean) {
    if (!isLocked || !this.hasOwnAddressText) this.addressLockingPending = isLocked;
  }

  get hasOwnAddressText(): boolean {
    return (this.address || '') !== (this.addressFormatted || '');
  }
}
