import { belongsTo, json } from '@core/store/fields';
import { record } from '@data/records/record';
import type { Numeric } from '@lib/numbers/parse-number';

/** Says which customer a supplier means by a key in its tickets. */
export class RawMaterialTransactionSalesCustomer extends record('raw-material-transaction-sales-customer', {
  rawSalesCustomerId: json<Numeric>(),
  customer: belongsTo('customer'),
  broker: belongsTo('broker'),
}) {}
