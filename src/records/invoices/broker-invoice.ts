import type { RecordOf } from '@core/store/record-types';
import { record } from '@data/records/record';
import { Invoice } from './invoice';

/** A branch's invoice to a customer. */
export class BrokerInvoice extends record('broker-invoice', {}, { extends: Invoice }) {
  get broker(): RecordOf<'broker'> | null {
    return this.seller?.isA('broker') ? this.seller : null;
  }

  get customer(): RecordOf<'customer'> | null {
    return this.buyer?.isA('customer') ? this.buyer : null;
  }

  get customerId() {
    return this.buyerId;
  }
}
