import { belongsTo, number, string } from '@core/store/fields';
import { record } from '@data/records/record';
import { type Estimate, estimateSetFields, ProjectEstimate } from './project-estimate';

export class ProjectRevenueItemPriceEstimate extends record(
  'project-revenue-item-price-estimate',
  {
    kind: string<'explicit' | 'cost_multiplier'>(),
    pricePerUnitExplicit: number,
    costMultiplier: number,
    pricePerUnitEffective: number({ readOnly: true }),
    projectRevenueItem: belongsTo('project-revenue-item', { inverse: 'priceEstimates' }),
    ...estimateSetFields('projectRevenueItemPriceEstimates'),
  },
  { extends: ProjectEstimate },
) {
  /** The price in the same form as an estimated quantity, so the same code can read both. */
  get estimate(): Estimate {
    return { mean: this.pricePerUnitEffective };
  }
}
