import { string } from '@core/store/fields';
import { record } from '@data/records/record';
import { TelematicsMapping, vehicleMatchFields } from './telematics-mapping';

export class GpsInsightVehicle extends record(
  'gps-insight-vehicle',
  {
    vehicleId: string,
    vehicleNumber: string,
    isActive: string,
    ...vehicleMatchFields({ sync: true }),
  },
  { extends: TelematicsMapping },
) {}
