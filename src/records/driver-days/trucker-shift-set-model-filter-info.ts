import { string } from '@core/store/fields';
import type { RecordName } from '@core/store/record-types';
import { record } from '@data/records/record';
import { ModelFilterInfo } from '../reference/model-filter-info';

/** The choices of the driver-day filters. */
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

  /** Choices that stand in for records in a picker, so they can be searched and say what they are. */
  private choicesOf<Label extends string>(filter: string, label: Label, modelName: RecordName) {
    return this.optionsOf(filter, label)?.map((option) => ({
      ...option,
      searchableString: option[label],
      modelName,
    }));
  }
}
