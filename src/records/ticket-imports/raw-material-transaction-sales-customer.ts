import { belongsTo, json } from '@core/store/fields';
import { record } from '@data/records/record';
import type { Numeric } from '@lib/numbers/parse-number';

/** The key under which a supplier's data names one of a branch's customers. */
export class RawMaterialTransactionSalesCustomer extends record('raw-material-transaction-sales-customer', {
  rawSalesCustomerId: json<Numeric>(),
  customer: belongsTo('customer'),
  broker: belongsTo('broker'),
}) {}
