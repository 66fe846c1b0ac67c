import { belongsTo, string } from '@core/store/fields';
import { record } from '@data/records/record';
import { BROKER_SETTING_FIELDS } from './setting-fields';

export class BrokerSetting extends record('broker-setting', {
  ...BROKER_SETTING_FIELDS,
  logoSvg: string,
  broker: belongsTo('broker'),
}) {}
