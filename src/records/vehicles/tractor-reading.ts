import { belongsTo, day, number, string } from '@core/store/fields';
import { record } from '@data/records/record';
import type { Zone } from '@lib/dates/zone';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { zoneOf } from '../zones/zone-of';
import { readingAtOf } from './reading-at';

/** A reading of a tractor's odometer or fuel gauge, at some time of a driver day. */
export class TractorReading extends record(
  'tractor-reading',
  {
    value: number,
    readingOn: day,
    /** "HH:mm" */
    readingTime: string,
    dateSequence: number,
    stateCode: string,
    driverDay: belongsTo('trucker-shift-set', { key: 'driver-day' }),
    unitOfMeasure: belongsTo('unit-of-measure'),
  },
  { abstract: true },
) {
  get timeZoneId(): Zone {
    return zoneOf(this.driverDay ?? this.use(NavHierarchy));
  }

  get readingAt(): Date | undefined {
    return readingAtOf(this);
  }
}
