import { json, string } from '@core/store/fields';
import { record } from '@data/records/record';
import { ModelFilterInfo } from '../reference/model-filter-info';

export class CustomerModelFilterInfo extends record(
  'customer-model-filter-info',
  {
    resourceType: string({ default: 'customer' }),
    filterKeys: json<string | readonly string[]>({ default: null }),
  },
  { extends: ModelFilterInfo, resource: 'model-filter-info' },
) {
  get trailerClassificationOptions() {
    return this.optionsOf('trailer_classification', 'name');
  }
}
