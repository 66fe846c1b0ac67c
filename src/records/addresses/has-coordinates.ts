import { string } from '@core/store/fields';
import { record } from '@data/records/record';
import { type LatLng, latLngOfSite } from '@platform/maps/geometry';

/** Light copies of sites, with their place on the map. */
export class HasCoordinates extends record(
  'has-coordinates',
  { addressLatitude: string, addressLongitude: string },
  { abstract: true },
) {
  get addressLatLng(): LatLng | null {
    return latLngOfSite(this);
  }
}
