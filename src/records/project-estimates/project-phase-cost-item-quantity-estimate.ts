import { belongsTo, json, number } from '@core/store/fields';
import { record } from '@data/records/record';
import { type Estimate, estimateSetFields, ProjectEstimate } from './project-estimate';

export class ProjectPhaseCostItemQuantityEstimate extends record(
  'project-phase-cost-item-quantity-estimate',
  {
    estimate: json<Estimate>(),
    /** The quantity of the revenue item for which this was estimated. */
    revenueItemQuantityBasis: number,
    estimateScaled: json<Estimate>({ readOnly: true }),
    projectPhaseCostItem: belongsTo('project-phase-cost-item', { inverse: 'quantityEstimates' }),
    ...estimateSetFields('projectPhaseCostItemQuantityEstimates'),
  },
  { extends: ProjectEstimate },
) {}
