import { string } from '@core/store/fields';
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
    return this.optionsOf('trucker', 'companyName');
  }

  get trailerOptions() {
    return this.optionsOf('trailer', 'number');
  }

  get tractorOptions() {
    return this.optionsOf('tractor', 'number');
  }

  get trailerClassificationOptions() {
    return this.optionsOf('trailer_classification', 'name');
  }

  get driverOptions() {
    return this.optionsOf('driver', 'name');
  }
}
