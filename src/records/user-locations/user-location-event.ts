import { lazy } from '@core/reactive/lazy';
import { belongsTo, dateTime, string } from '@core/store/fields';
import { validates } from '@core/validation/validates';
import { type Validations, validations } from '@core/validation/validations';
import { record } from '@data/records/record';
import { isPresent } from '@lib/values/presence';

/** A position that a user has reported, from their device ("gps") or on a map. */
export class UserLocationEvent extends record('user-location-event', {
  eventLatitude: string,
  eventLongitude: string,
  eventAt: dateTime,
  provenance: string<'gps' | 'map'>(),
  user: belongsTo('user'),
  updatedBy: belongsTo('user', { readOnly: true }),
}) {
  get hasLatLong(): boolean {
    return isPresent(this.eventLatitude) && isPresent(this.eventLongitude);
  }

  @lazy get validations(): Validations {
    return validations(this, () => ({
      user: validates.presence(),
      eventLatitude: validates.presence(),
      eventLongitude: validates.presence(),
      provenance: validates.presence(),
    }));
  }
}
