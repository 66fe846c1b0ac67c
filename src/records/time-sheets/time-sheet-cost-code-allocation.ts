import { belongsTo } from '@core/store/fields';
import type { RecordOf } from '@core/store/record-types';
import { record } from '@data/records/record';
import { Store } from '@data/store/store';
import { CostCodeAllocation } from '../cost-codes/cost-code-allocation';

export class TimeSheetCostCodeAllocation extends record(
  'time-sheet-cost-code-allocation',
  { timeSheet: belongsTo('time-sheet', { inverse: 'timeSheetCostCodeAllocation' }) },
  { extends: CostCodeAllocation, oneFor: 'timeSheet' },
) {
  /** The allocated time sheet if it is loaded. Reading this never fetches it. */
  get model(): RecordOf<'time-sheet'> | undefined {
    return this.use(Store).peek('time-sheet', this.timeSheetId);
  }
}
