import { string } from '@core/store/fields';

const part = string({ sentWith: 'parkingAddress' });

/** The address where a vehicle is parked. It has no place id and no flags, unlike other addresses. */
export const parkingAddress = {
  parkingAddress: part,
  parkingAddressFormatted: part,
  parkingAddressLatitude: part,
  parkingAddressLongitude: part,
};
