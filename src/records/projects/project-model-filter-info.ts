import { string } from '@core/store/fields';
import { record } from '@data/records/record';
import { ModelFilterInfo } from '../reference/model-filter-info';

export class ProjectModelFilterInfo extends record(
  'project-model-filter-info',
  {
    resourceType: string({ default: 'project' }),
  },
  { extends: ModelFilterInfo, resource: 'model-filter-info' },
) {
  get developerOptions() {
    return this.optionsOf('developer', 'name');
  }

  get projectManagerOptions() {
    return this.optionsOf('project_manager', 'name');
  }

  get estimatorOptions() {
    return this.optionsOf('estimator', 'name');
  }
}
