import type { Numeric } from '../numbers/parse-number';
import { isPresent, type Maybe } from '../values/presence';

interface BasedTrucker {
  companyAddressLatitude?: Maybe<Numeric>;
  companyAddressLongitude?: Maybe<Numeric>;
  companyAddressFormatted?: Maybe<string>;
}

interface ParkedVehicle {
  parkingAddressLatitude?: Maybe<Numeric>;
  parkingAddressLongitude?: Maybe<Numeric>;
  parkingAddressFormatted?: Maybe<string>;
  trucker?: Maybe<BasedTrucker>;
}

interface Rig {
  tractor?: Maybe<ParkedVehicle>;
  trailer?: Maybe<ParkedVehicle>;
  trucker?: Maybe<BasedTrucker>;
}

export interface HomeAddress {
  addressLatitude: number;
  addressLongitude: number;
  addressFormatted: Maybe<string>;
}

/** Returns where a truck parks at night: at the trailer's yard, else at the tractor's, else at the trucker's address. */
export function rigHomeAddress(rig: Maybe<Rig>): HomeAddress | undefined {
  const parked = [rig?.trailer, rig?.tractor].find((vehicle) => isPresent(vehicle?.parkingAddressLatitude));
  const trucker = rig?.trailer?.trucker ?? rig?.tractor?.trucker ?? rig?.trucker;

  const latitude = parked ? parked.parkingAddressLatitude : trucker?.companyAddressLatitude;
  const longitude = parked ? parked.parkingAddressLongitude : trucker?.companyAddressLongitude;
  if (!isPresent(latitude) || !isPresent(longitude)) return undefined;

  return {
    addressLatitude: Number(latitude),
    addressLongitude: Number(longitude),
    addressFormatted: parked ? parked.parkingAddressFormatted : trucker?.companyAddressFormatted,
  };
}
