import { belongsTo, hasMany, string } from '@core/store/fields';
import { record } from '@data/records/record';
import { ProjectClassification } from './project-classification';

/** A kind of cost, with the default values for new cost items. */
export class ProjectCostClassification extends record(
  'project-cost-classification',
  {
    externalBrokerProjectCostClassificationId: string,
    defaultProjectResourceClassification: belongsTo('project-resource-classification'),
    defaultUnitOfMeasure: belongsTo('unit-of-measure'),
    parent: belongsTo('project-cost-classification', { inverse: 'children' }),
    children: hasMany('project-cost-classification', { inverse: 'parent', sync: true }),
  },
  { extends: ProjectClassification },
) {}
