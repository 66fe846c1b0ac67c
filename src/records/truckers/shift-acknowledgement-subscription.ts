import { belongsTo } from '@core/store/fields';
import { record } from '@data/records/record';

/** A member of a trucker who is told when one of its drivers acknowledges a shift. */
export class ShiftAcknowledgementSubscription extends record('shift-acknowledgement-subscription', {
  trucker: belongsTo('trucker'),
  user: belongsTo('user'),
}) {}
