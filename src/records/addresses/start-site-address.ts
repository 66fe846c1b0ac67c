import { addressFieldNames } from './address-fields';
import type { PickedAddress, PickedLocation } from './geocoded-address';

export const START_SITE_ZOOM = 14;

interface Site {
  readonly isDeleted: boolean;
}

/** A position from the map or the device is kept as it is. */
export function setStartSiteLocation(
  site: Site,
  { coordinates, placeId }: PickedLocation,
  addressProperty = 'address',
): void {
  if (site.isDeleted) return;

  const names = addressFieldNames(addressProperty);
  Object.assign(site, {
    [names.coordinates]: coordinates,
    [names.placeId]: placeId ?? null,
    [names.skipGeocoding]: true,
  });
}

/** A typed or chosen address is left to the server to geocode. */
export function setStartSiteAddress(
  site: Site,
  { address, placeId }: PickedAddress,
  addressProperty = 'address',
): void {
  if (site.isDeleted) return;

  const names = addressFieldNames(addressProperty);
  Object.assign(site, {
    [addressProperty]: address,
    [names.placeId]: placeId ?? null,
    [names.skipGeocoding]: false,
  });
}
