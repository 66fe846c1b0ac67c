import { belongsTo, hasMany } from '@core/store/fields';
import type { RecordOf } from '@core/store/record-types';
import { record } from '@data/records/record';
import { Tender } from './tender';

/** A branch's offer to a trucker. */
export class BrokerTender extends record(
  'broker-tender',
  {
    job: belongsTo('job', { inverse: 'brokerTenders' }),
    certificationRequirements: hasMany('certification-requirement'),
    timeCards: hasMany('time-card', { inverse: 'brokerTender' }),
  },
  { extends: Tender, sentAs: 'tenders' },
) {
  get trucker(): RecordOf<'trucker'> | null {
    return this.seller?.isA('trucker') ? this.seller : null;
  }
}
