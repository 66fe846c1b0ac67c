import { boolean, hasMany, string } from '@core/store/fields';

/** The fields that an estimate set and its light copy have in common. The estimates declare the inverses. */
export const estimateSetContents = {
  name: string,
  isBid: boolean,
  isActual: boolean,
  isPossible: boolean,

  projectPhaseCostItemPriceEstimates: hasMany('project-phase-cost-item-price-estimate'),
  projectPhaseCostItemQuantityEstimates: hasMany('project-phase-cost-item-quantity-estimate'),
  projectPhaseDatesEstimates: hasMany('project-phase-dates-estimate'),
  projectPhaseRevenueItemQuantityEstimates: hasMany('project-phase-revenue-item-quantity-estimate'),
  projectRevenueItemPriceEstimates: hasMany('project-revenue-item-price-estimate'),
  projectRevenueItemQuantityEstimates: hasMany('project-revenue-item-quantity-estimate'),
};
