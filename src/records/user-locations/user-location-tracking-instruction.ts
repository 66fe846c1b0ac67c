import { belongsTo, string } from '@core/store/fields';
import { record } from '@data/records/record';

export class UserLocationTrackingInstruction extends record('user-location-tracking-instruction', {
  locationTrackingKind: string,
  locationTrackingAction: string,
  user: belongsTo('user'),
}) {}
