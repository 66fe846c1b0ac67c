import { string } from '@core/store/fields';
import { record } from '@data/records/record';
import { TelematicsMapping, vehicleMatchFields } from './telematics-mapping';

export class DigitalFleetTruck extends record(
  'digital-fleet-truck',
  {
    truckId: string,
    truckNumber: string,
    isActive: string,
    ...vehicleMatchFields({ sync: true }),
  },
  { extends: TelematicsMapping },
) {}
