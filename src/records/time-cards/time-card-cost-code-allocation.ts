import { belongsTo } from '@core/store/fields';
import type { RecordOf } from '@core/store/record-types';
import { record } from '@data/records/record';
import { Store } from '@data/store/store';
import { CostCodeAllocation } from '../cost-codes/cost-code-allocation';

export class TimeCardCostCodeAllocation extends record(
  'time-card-cost-code-allocation',
  { timeCard: belongsTo('time-card', { inverse: 'timeCardCostCodeAllocation' }) },
  { extends: CostCodeAllocation, oneFor: 'timeCard' },
) {
  /** The allocated time card if it is loaded. Reading this never fetches it. */
  get model(): RecordOf<'time-card'> | undefined {
    return this.use(Store).peek('time-card', this.timeCardId);
  }
}
