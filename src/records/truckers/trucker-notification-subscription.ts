import { belongsTo } from '@core/store/fields';
import { record } from '@data/records/record';
import { NotificationSubscription } from '../users/notification-subscription';

/** Notifies a user of news about a trucker. */
export class TruckerNotificationSubscription extends record(
  'trucker-notification-subscription',
  { trucker: belongsTo('trucker') },
  { extends: NotificationSubscription },
) {}
