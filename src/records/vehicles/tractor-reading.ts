import { belongsTo, day, number, string } from '@core/store/fields';
import { record } from '@data/records/record';
import { isValidIsoDate } from '@lib/dates/day';
import { instantAt, isValidTime } from '@lib/dates/time-of-day';
import type { Zone } from '@lib/dates/zone';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { zoneOf } from '../zones/zone-of';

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

  /** Undefined until the day and the time are entered. */
  get readingAt(): Date | undefined {
    const { readingOn, readingTime } = this;
    if (!readingOn || !readingTime || !isValidIsoDate(readingOn) || !isValidTime(readingTime))
      return undefined;

    return instantAt(readingOn, readingTime, this.timeZoneId);
  }
}
