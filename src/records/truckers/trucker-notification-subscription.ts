import { belongsTo } from '@core/store/fields';
import { record } from '@data/records/record';
import { NotificationSubscription } from '../users/notification-subscription';

/** A user's choice of being told about one trucker. */
export class TruckerNotificationSubscription extends record(
  'trucker-notification-subscription',
  { trucker: belongsTo('trucker') },
  { extends: NotificationSubscription },
) {}
