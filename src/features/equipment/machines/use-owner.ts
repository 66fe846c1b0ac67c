import { useRoute } from '@core/router/use-route';
import { useService } from '@core/services/use-service';
import { EquipmentLoader } from '@records/equipment/equipment-loader';

/** Returns the page's customer, or else its branch, with its active machines. */
export function useOwner() {
  const { branch_id: branchId = '', customer_id: customerId } = useRoute().params;
  const key = customerId ? `Customer|${customerId}` : `Broker|${branchId}`;

  return {
    key,
    type: customerId ? ('customer' as const) : ('broker' as const),
    id: customerId ?? branchId,
    equipment: useService(EquipmentLoader).forOwner(key),
  };
}
