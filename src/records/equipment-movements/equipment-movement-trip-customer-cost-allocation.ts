import { belongsTo, boolean, hasMany, json } from '@core/store/fields';
import { record } from '@data/records/record';
import type { CostShare } from './cost-shares';

/** Splits the cost of a trip among the customers whose machines it moves. */
export class EquipmentMovementTripCustomerCostAllocation extends record(
  'equipment-movement-trip-customer-cost-allocation',
  {
    /** Whether a user has entered the shares. */
    isExplicit: boolean,
    allocation: json<{ details: readonly CostShare[] }>(),
    trip: belongsTo('equipment-movement-trip'),
    equipmentMovementRequirements: hasMany('equipment-movement-requirement'),
  },
  { oneFor: 'trip' },
) {
  get shares(): readonly CostShare[] {
    return this.allocation?.details ?? [];
  }
}
