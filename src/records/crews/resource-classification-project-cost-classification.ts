import { belongsTo } from '@core/store/fields';
import { record } from '@data/records/record';

export class ResourceClassificationProjectCostClassification extends record(
  'resource-classification-project-cost-classification',
  {
    resourceClassification: belongsTo(['labor-classification', 'equipment-classification']),
    projectCostClassification: belongsTo('project-cost-classification'),
    broker: belongsTo('broker'),
  },
) {}
