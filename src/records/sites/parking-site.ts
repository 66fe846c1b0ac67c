import { string } from '@core/store/fields';
import { record } from '@data/records/record';
import { Site } from './site';

export class ParkingSite extends record(
  'parking-site',
  {
    parkedType: string,
    /** Unlike other sites it has none of its own. */
    name: string({ clientOnly: true, default: 'Parking Site' }),
  },
  { extends: Site },
) {}
