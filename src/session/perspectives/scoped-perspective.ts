import type { BaseModel } from '@data/records/base-model';

/** For a screen that serves customers and truckers alike. Whatever is no customer takes the trucker's side. */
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
