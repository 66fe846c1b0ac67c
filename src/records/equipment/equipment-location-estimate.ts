import { belongsTo, dateTime, number, string } from '@core/store/fields';
import { record } from '@data/records/record';
import { isLive, isLocationKnown, latencySecondsOf } from '../user-locations/last-known';

/** The newest position of a piece that the server knew at `asOf`. */
export class EquipmentLocationEstimate extends record('equipment-location-estimate', {
  lastKnownLatitude: string,
  lastKnownLongitude: string,
  lastKnownSourceClassName: string,
  lastKnownTimeZoneId: string,
  lastKnownLatencySeconds: number,
  lastKnownAt: dateTime,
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
