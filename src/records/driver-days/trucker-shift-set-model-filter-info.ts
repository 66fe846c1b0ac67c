import { string } from '@core/store/fields';
import type { RecordName } from '@core/store/record-types';
import { record } from '@data/records/record';
import { ModelFilterInfo } from '../reference/model-filter-info';

/** The options for the filters of the driver day list. */
export class TruckerShiftSetModelFilterInfo extends record(
  'trucker-shift-set-model-filter-info',
  {
    resourceType: string({ default: 'trucker-shift-set' }),
  },
  { extends: ModelFilterInfo, resource: 'model-filter-info' },
) {
  get truckerOptions() {
    return this.choicesOf('trucker', 'companyName', 'trucker');
  }

  get trailerOptions() {
    return this.choicesOf('trailer', 'number', 'trailer');
  }

  get tractorOptions() {
    return this.choicesOf('tractor', 'number', 'tractor');
  }

  get trailerClassificationOptions() {
    return this.choicesOf('trailer_classification', 'name', 'trailer-classification');
  }

  get driverOptions() {
    return this.choicesOf('driver', 'name', 'user');
  }

  /** Returns the options with a type and a search text, because pickers expect records. */
  private choicesOf<Label extends string>(filter: string, label: Label, modelName: RecordName) {
    return this.optionsOf(filter, label)?.map((option) => ({
      ...option,
      searchableString: option[label],
      modelName,
    }));
  }
}
