import type { Point } from '@platform/maps/geometry';

/** An address while it is being edited. */
export interface PickedAddress {
  address: string;
  coordinates: Point | null;
  placeId: string | null;
  /** True when the pin was placed by hand, so that the server keeps it; false to have the text geocoded. */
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
