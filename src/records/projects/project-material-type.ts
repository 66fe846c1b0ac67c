import { belongsTo } from '@core/store/fields';
import { record } from '@data/records/record';

export class ProjectMaterialType extends record('project-material-type', {
  project: belongsTo('project', { inverse: 'projectMaterialTypes' }),
  materialType: belongsTo('material-type'),
}) {}
