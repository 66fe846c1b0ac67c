import { string } from '@core/store/fields';
import { record } from '@data/records/record';
import { Site } from './site';

export class ParkingSite extends record(
  'parking-site',
  {
    parkedType: string,
    /** The server has no names for parking sites. */
    name: string({ clientOnly: true, default: 'Parking Site' }),
  },
  { extends: Site },
) {
  /** Whether trailers are parked here. */
  get isTrailer(): boolean {
    return this.parkedType === 'Trailer';
  }
}
