import { belongsTo, string } from '@core/store/fields';
import { record } from '@data/records/record';
import { CUSTOMER_SETTING_FIELDS } from './setting-fields';

export class CustomerSetting extends record('customer-setting', {
  ...CUSTOMER_SETTING_FIELDS,
  logoSvg: string,
  customer: belongsTo('customer'),
}) {}
