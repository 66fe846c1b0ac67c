import { string } from '@core/store/fields';
import { record } from '@data/records/record';
import { TelematicsMapping, vehicleMatchFields } from './telematics-mapping';

export class KeepTruckinVehicle extends record(
  'keep-truckin-vehicle',
  {
    vehicleNumber: string,
    licensePlateState: string,
    licensePlateNumber: string,
    active: string,
    ...vehicleMatchFields({ sync: false }),
  },
  { extends: TelematicsMapping },
) {}
