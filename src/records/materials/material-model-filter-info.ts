import { record } from '@data/records/record';
import { ModelFilterInfo } from '../reference/model-filter-info';

export class MaterialModelFilterInfo extends record(
  'material-model-filter-info',
  {},
  { extends: ModelFilterInfo, resource: 'model-filter-info' },
) {
  get materialTypeOptions() {
    return this.optionsOf('material_type', 'displayName');
  }

  get baseMaterialTypeOptions() {
    return this.optionsOf('base_material_type', 'displayName');
  }
}
