import type { BaseModel } from '@data/records/base-model';

/** Returns the route names for a screen that customers and truckers share. Any record but a customer gets the trucker's. */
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
