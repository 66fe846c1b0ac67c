import { string } from '@core/store/fields';
import { record } from '@data/records/record';

export class ApplicationSetting extends record('application-setting', {
  key: string,
  value: string,
  description: string,
}) {}
