import { belongsTo, boolean, string } from '@core/store/fields';
import { record } from '@data/records/record';

export class NotificationSubscription extends record('notification-subscription', {
  type: string,
  notifyByEmail: boolean,
  notifyByTxt: boolean,
  user: belongsTo('user'),
}) {}
