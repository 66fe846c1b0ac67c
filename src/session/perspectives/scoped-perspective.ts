import type { BaseModel } from '@data/records/base-model';

/** For a screen that serves both customers and truckers. Any record that is not a customer gets the trucker's view. */
export function scopedPerspective(scopedModel: BaseModel) {
  const perspective = scopedModel.recordSchema.resource;
  const isCustomerPerspective = perspective === 'customer';

  return {
    perspective,
    isCustomerPerspective,
    isTruckerPerspective: perspective === 'trucker',
    businessPerspective: isCustomerPerspective ? 'customer' : 'broker',
    routePerspective: isCustomerPerspective ? 'customers' : 'truckers',
    labelPerspective: isCustomerPerspective ? 'Customer' : 'Trucker',
  } as const;
}
