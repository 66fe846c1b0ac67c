import { belongsTo } from '@core/store/fields';
import { record } from '@data/records/record';

/** Notifies a member of a trucker when its drivers acknowledge their shifts. */
export class ShiftAcknowledgementSubscription extends record('shift-acknowledgement-subscription', {
  trucker: belongsTo('trucker'),
  user: belongsTo('user'),
}) {}
