import { string } from '@core/store/fields';
import { record } from '@data/records/record';
import { ModelFilterInfo } from '../reference/model-filter-info';

export class QuestionModelFilterInfo extends record(
  'question-model-filter-info',
  { resourceType: string({ default: 'question' }) },
  { extends: ModelFilterInfo, resource: 'model-filter-info' },
) {
  get askedByOptions() {
    return this.optionsOf('asked_by', 'name');
  }

  get createdByOptions() {
    return this.optionsOf('created_by', 'name');
  }

  get assignedToOptions() {
    return this.optionsOf('assigned_to', 'name');
  }
}
