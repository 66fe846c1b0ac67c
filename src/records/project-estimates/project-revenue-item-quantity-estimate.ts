import { belongsTo, json, string } from '@core/store/fields';
import { record } from '@data/records/record';
import { type Estimate, estimateSetFields, ProjectEstimate } from './project-estimate';

export class ProjectRevenueItemQuantityEstimate extends record(
  'project-revenue-item-quantity-estimate',
  {
    estimate: json<Estimate>(),
    description: string,
    projectRevenueItem: belongsTo('project-revenue-item', { inverse: 'quantityEstimates' }),
    ...estimateSetFields('projectRevenueItemQuantityEstimates'),
  },
  { extends: ProjectEstimate },
) {}
