import { belongsTo, dateTime, string } from '@core/store/fields';
import { record } from '@data/records/record';
import { isPresent } from '@lib/values/presence';

export class EquipmentMovementStopCompletion extends record(
  'equipment-movement-stop-completion',
  {
    completedAt: dateTime,
    latitude: string,
    longitude: string,
    note: string,
    stop: belongsTo('equipment-movement-stop'),
    createdBy: belongsTo('user'),
  },
  { is: ['attachable'] },
) {
  get isLocationKnown(): boolean {
    return isPresent(this.latitude) && isPresent(this.longitude);
  }

  get hasExplicitLocation(): boolean {
    return this.isLocationKnown;
  }
}
