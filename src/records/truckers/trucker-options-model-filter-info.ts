import { record } from '@data/records/record';
import { ModelFilterInfo } from '../reference/model-filter-info';

export class TruckerOptionsModelFilterInfo extends record(
  'trucker-options-model-filter-info',
  {},
  { extends: ModelFilterInfo, resource: 'model-filter-info' },
) {
  get truckerOptions() {
    return this.optionsOf('trucker', 'companyName');
  }
}
