import { belongsTo, hasMany, string } from '@core/store/fields';
import { record } from '@data/records/record';
import { ProjectClassification } from './project-classification';

/** A kind of work for which a developer pays. */
export class ProjectRevenueClassification extends record(
  'project-revenue-classification',
  {
    externalBrokerProjectRevenueClassificationId: string,
    parent: belongsTo('project-revenue-classification', { inverse: 'children' }),
    children: hasMany('project-revenue-classification', { inverse: 'parent', sync: true }),
  },
  { extends: ProjectClassification },
) {}
