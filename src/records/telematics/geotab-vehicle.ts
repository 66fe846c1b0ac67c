import { string } from '@core/store/fields';
import { record } from '@data/records/record';
import { TelematicsMapping, vehicleMatchFields } from './telematics-mapping';

export class GeotabVehicle extends record(
  'geotab-vehicle',
  {
    vehicleId: string,
    vehicleNumber: string,
    ...vehicleMatchFields({ sync: true }),
  },
  { extends: TelematicsMapping },
) {}
