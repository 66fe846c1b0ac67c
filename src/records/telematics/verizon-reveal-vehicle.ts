import { belongsTo, dateTime, string } from '@core/store/fields';
import { record } from '@data/records/record';
import { TelematicsMapping, vehicleMatchFields } from './telematics-mapping';

export class VerizonRevealVehicle extends record(
  'verizon-reveal-vehicle',
  {
    vehicleId: string,
    vehicleNumber: string,
    /** The provider's id. `equipmentId` is the id of our own machine. */
    providerEquipmentId: string({ key: 'equipment-id' }),
    equipmentNumber: string,
    isActive: string,
    equipmentSetAt: dateTime({ readOnly: true }),
    equipment: belongsTo('equipment', { sync: true }),
    ...vehicleMatchFields({ sync: true }),
  },
  { extends: TelematicsMapping },
) {
  protected override get matches(): readonly string[] {
    return ['trailer', 'tractor', 'equipment'];
  }
}
