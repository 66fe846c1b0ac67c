import { belongsTo, string } from '@core/store/fields';
import { record } from '@data/records/record';
import { TRUCKER_SETTING_FIELDS } from './setting-fields';

export class TruckerSetting extends record('trucker-setting', {
  ...TRUCKER_SETTING_FIELDS,
  logoSvg: string,
  trucker: belongsTo('trucker'),
}) {}
