import { belongsTo, json, string } from '@core/store/fields';
import { record } from '@data/records/record';
import { type Estimate, estimateSetFields, ProjectEstimate } from './project-estimate';

export class ProjectPhaseRevenueItemQuantityEstimate extends record(
  'project-phase-revenue-item-quantity-estimate',
  {
    estimate: json<Estimate>(),
    description: string,
    projectPhaseRevenueItem: belongsTo('project-phase-revenue-item', { inverse: 'quantityEstimates' }),
    ...estimateSetFields('projectPhaseRevenueItemQuantityEstimates'),
  },
  { extends: ProjectEstimate },
) {}
