import type { RecordOf } from '@core/store/record-types';
import type { BaseModel } from '@data/records/base-model';

type ScopedModel = BaseModel & Pick<RecordOf<'customer' | 'trucker'>, 'broker' | 'brokerId'>;

/**
 * Returns the branch and the route names for a screen that customers and truckers share. Any record but a customer gets the
 * trucker's names.
 */
export function scopedPerspective(scopedModel: ScopedModel) {
  const perspective = scopedModel.recordSchema.resource;
  const isCustomerPerspective = perspective === 'customer';

  return {
    perspective,
    isCustomerPerspective,
    isTruckerPerspective: perspective === 'trucker',
    businessPerspective: isCustomerPerspective ? 'customer' : 'broker',
    routePerspective: isCustomerPerspective ? 'customers' : 'truckers',
    labelPerspective: isCustomerPerspective ? 'Customer' : 'Trucker',
    branchId: scopedModel.brokerId,
    get branch() {
      return scopedModel.broker;
    },
  } as const;
}
