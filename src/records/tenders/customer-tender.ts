import { belongsTo } from '@core/store/fields';
import type { RecordOf } from '@core/store/record-types';
import { record } from '@data/records/record';
import { Tender } from './tender';

/** A customer's offer to its branch. */
export class CustomerTender extends record(
  'customer-tender',
  {
    job: belongsTo('job', { inverse: 'customerTenders' }),
  },
  { extends: Tender, sentAs: 'tenders' },
) {
  get customer(): RecordOf<'customer'> | null {
    return this.buyer?.isA('customer') ? this.buyer : null;
  }
}
