import { belongsTo } from '@core/store/fields';
import { record } from '@data/records/record';

export class BusinessUnitCustomer extends record('business-unit-customer', {
  businessUnit: belongsTo('business-unit'),
  customer: belongsTo('customer'),
}) {}
