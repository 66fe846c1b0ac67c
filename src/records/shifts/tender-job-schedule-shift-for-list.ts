import { belongsTo, dateTime, string } from '@core/store/fields';
import { record } from '@data/records/record';
import { dayOf } from '@lib/dates/day';
import type { Zone } from '@lib/dates/zone';

export class TenderJobScheduleShiftForList extends record(
  'tender-job-schedule-shift-for-list',
  {
    startAt: dateTime,
    timeZoneId: string<Zone>(),
    sellerOperationsContact: belongsTo('user'),
    jobScheduleShift: belongsTo('job-schedule-shift'),
    acceptedTrucker: belongsTo('trucker'),
  },
  { resource: 'tender-job-schedule-shift', fieldSet: 'declared' },
) {
  get startOn() {
    return this.startAt && this.timeZoneId ? dayOf(this.startAt, this.timeZoneId) : null;
  }
}
