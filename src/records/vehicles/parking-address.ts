import { string } from '@core/store/fields';

const part = string({ sentWith: 'parkingAddress' });

/** Where a vehicle stands. Unlike other addresses it has neither a place id nor flags for the geocoder. */
export const parkingAddress = {
  parkingAddress: part,
  parkingAddressFormatted: part,
  parkingAddressLatitude: part,
  parkingAddressLongitude: part,
};
