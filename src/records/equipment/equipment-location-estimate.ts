import { belongsTo, dateTime } from '@core/store/fields';
import { record } from '@data/records/record';
import { isLive, isLocationKnown, latencySecondsOf, POSITION_FIELDS } from '../user-locations/last-known';

/** The newest position of a machine that the server knew at the time `asOf`. */
export class EquipmentLocationEstimate extends record('equipment-location-estimate', {
  ...POSITION_FIELDS,
  asOf: dateTime,
  equipment: belongsTo('equipment'),
}) {
  get isLocationKnown(): boolean {
    return isLocationKnown(this);
  }

  get lastKnownLatencySecondsDiff(): number | null {
    return latencySecondsOf(this);
  }

  get isLive(): boolean {
    return isLive(this);
  }
}
