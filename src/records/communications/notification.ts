import { hasMany, string } from '@core/store/fields';
import { record } from '@data/records/record';

export class Notification extends record(
  'notification',
  {
    notificationType: string,
    communications: hasMany('communication'),
  },
  { is: ['communication-subject'] },
) {}
