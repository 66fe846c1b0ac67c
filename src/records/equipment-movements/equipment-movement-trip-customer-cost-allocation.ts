import { belongsTo, boolean, hasMany, json } from '@core/store/fields';
import { record } from '@data/records/record';
import type { CostShare } from './cost-shares';

/** How a trip's cost is split among the customers whose equipment it moves. */
export class EquipmentMovementTripCustomerCostAllocation extends record(
  'equipment-movement-trip-customer-cost-allocation',
  {
    /** A user has set the shares by hand. */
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
