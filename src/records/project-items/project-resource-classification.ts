import { belongsTo, hasMany } from '@core/store/fields';
import { record } from '@data/records/record';
import { ProjectClassification } from './project-classification';

/** A kind of resource that costs money, such as "Trucking". */
export class ProjectResourceClassification extends record(
  'project-resource-classification',
  {
    parent: belongsTo('project-resource-classification', { inverse: 'children' }),
    children: hasMany('project-resource-classification', { inverse: 'parent', sync: true }),
  },
  { extends: ProjectClassification },
) {
  get isUltimateResourceClassification(): boolean {
    return !this.parentId;
  }
}
