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
  /** Lets prices and quantities be read alike. */
  get estimate(): Estimate {
    return { mean: this.pricePerUnitEffective };
  }
}
