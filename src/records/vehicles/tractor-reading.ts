import { belongsTo, day, number, string } from '@core/store/fields';
import { record } from '@data/records/record';
import { isValidIsoDate } from '@lib/dates/day';
import { DEFAULT_TIME_ZONE_ID } from '@lib/dates/instant';
import { instantAt, isValidTime } from '@lib/dates/time-of-day';

/** What a driver reads off the tractor at some time of a driver day. */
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
  get timeZoneId(): string {
    const zone = this.getValue('driverDay.timeZoneId');
    return typeof zone === 'string' && zone ? zone : DEFAULT_TIME_ZONE_ID;
  }

  get readingAt(): Date | undefined {
    const readingOn = this.readingOn ?? '';
    const readingTime = this.readingTime ?? '';

    return isValidIsoDate(readingOn) && isValidTime(readingTime)
      ? instantAt(readingOn, readingTime, this.timeZoneId)
      : undefined;
  }
}
