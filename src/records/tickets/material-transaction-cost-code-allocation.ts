import { belongsTo } from '@core/store/fields';
import type { RecordOf } from '@core/store/record-types';
import { record } from '@data/records/record';
import { Store } from '@data/store/store';
import { CostCodeAllocation } from '../cost-codes/cost-code-allocation';

export class MaterialTransactionCostCodeAllocation extends record(
  'material-transaction-cost-code-allocation',
  {
    materialTransaction: belongsTo('material-transaction', {
      inverse: 'materialTransactionCostCodeAllocation',
    }),
  },
  { extends: CostCodeAllocation, oneFor: 'materialTransaction' },
) {
  /** The ticket of the allocation, if it is loaded. Reading this never fetches it. */
  get model(): RecordOf<'material-transaction'> | undefined {
    return this.use(Store).peek('material-transaction', this.materialTransactionId);
  }
}
