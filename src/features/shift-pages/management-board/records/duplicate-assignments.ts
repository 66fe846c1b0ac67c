import { belongsTo, hasMany } from '@core/store/fields';
import { lightCopy } from '@data/records/record';
import { formatInZone } from '@lib/dates/format-in-zone';
import { zoneOf } from '@records/zones/zone-of';

// Finds driver days with more than one shift, because the driver may have been booked twice.

const FOLDER = 'duplicate-assignment-identifier';
const INCLUDED = { sync: true } as const;

export class DuplicateShift extends lightCopy(
  FOLDER,
  'tender-job-schedule-shift',
  ['startAt', 'cancelledAt'],
  {
    truckerShiftSet: belongsTo('trucker-shift-set', { sync: true, inverse: 'tenderJobScheduleShifts' }),
  },
) {
  /** The start in the time zone of the driver day: "7:05am". */
  get formattedStartAt(): string | undefined {
    return this.startAt
      ? formatInZone(this.startAt, 'h:mma', zoneOf(this.truckerShiftSet ?? this))
      : undefined;
  }
}

export class DuplicateDriverDay extends lightCopy(FOLDER, 'trucker-shift-set', ['startOn', 'timeZoneId'], {
  trucker: belongsTo('trucker', INCLUDED),
  broker: belongsTo('broker', INCLUDED),
  driver: belongsTo('user', INCLUDED),
  tenderJobScheduleShifts: hasMany('tender-job-schedule-shift', { sync: true, inverse: 'truckerShiftSet' }),
}) {
  get standingShifts(): DuplicateShift[] {
    return this.tenderJobScheduleShifts.filter((shift) => !shift.cancelledAt);
  }
}

export class DuplicateBroker extends lightCopy(FOLDER, 'broker') {}
export class DuplicateTrucker extends lightCopy(FOLDER, 'trucker', ['companyName']) {}
export class DuplicateDriver extends lightCopy(FOLDER, 'user', ['name']) {}
