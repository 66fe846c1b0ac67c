import { belongsTo, json } from '@core/store/fields';
import { record } from '@data/records/record';
import { type Estimate, estimateSetFields, ProjectEstimate } from './project-estimate';

export class ProjectPhaseCostItemPriceEstimate extends record(
  'project-phase-cost-item-price-estimate',
  {
    estimate: json<Estimate>(),
    projectPhaseCostItem: belongsTo('project-phase-cost-item', { inverse: 'priceEstimates' }),
    ...estimateSetFields('projectPhaseCostItemPriceEstimates'),
  },
  { extends: ProjectEstimate },
) {}
