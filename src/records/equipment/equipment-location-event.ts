import { lazy } from '@core/reactive/lazy';
import { belongsTo, dateTime, string } from '@core/store/fields';
import { validates } from '@core/validation/validates';
import { type Validations, validations } from '@core/validation/validations';
import { record } from '@data/records/record';
import { isPresent } from '@lib/values/presence';

export class EquipmentLocationEvent extends record('equipment-location-event', {
  eventLatitude: string,
  eventLongitude: string,
  eventAt: dateTime,
  /** How the position is known. "map" means that a user has set it on a map. */
  provenance: string,
  equipment: belongsTo('equipment'),
  updatedBy: belongsTo('user'),
}) {
  get isLocationKnown(): boolean {
    return isPresent(this.eventLatitude) && isPresent(this.eventLongitude);
  }

  get hasLatLong(): boolean {
    return this.isLocationKnown;
  }

  @lazy get validations(): Validations {
    return validations(this, () => ({
      equipment: validates.presence(),
      provenance: validates.presence(),
      eventLatitude: validates.presence(),
      eventLongitude: validates.presence(),
    }));
  }
}
