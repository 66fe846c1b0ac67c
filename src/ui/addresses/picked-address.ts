import type { Point } from '@platform/maps/geometry';

/** An address while it is being edited. */
export interface PickedAddress {
  address: string;
  coordinates: Point | null;
  placeId: string | null;
  /** True if the user placed the pin, so that the server keeps it. If false, the server finds the position from the text. */
  skipGeocoding: boolean;
  /** The text is the user's own wording. */
  isAddressFormattedAddress: boolean;
}

export const NO_ADDRESS: PickedAddress = {
  address: '',
  coordinates: null,
  placeId: null,
  skipGeocoding: false,
  isAddressFormattedAddress: false,
};
