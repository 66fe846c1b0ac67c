import { string } from '@core/store/fields';
import { lightCopies, lightCopy } from '@data/records/record';
import { isCheckInOnTime } from '@records/shifts/check-in-window';

const FOLDER = 'checkin-rundown';
const NEARBY_MILES = 1;

/** A planned shift, with what tells whether its driver has arrived. */
export class RundownShift extends lightCopy(FOLDER, 'job-schedule-shift', [
  'startAt',
  'endAt',
  'cancelledAt',
  'timeZoneId',
  'broker',
  'customer',
  'acceptedTrucker',
  'acceptedDriver',
  'acceptedBrokerTenderJobScheduleShift',
  'readyToWork',
  'acceptedCustomerTenderJobScheduleShift',
]) {
  /** Calculated here, because the light copy of the check-in does not know when the shift starts. */
  get isCheckInOnTime(): boolean {
    return isCheckInOnTime(this.readyToWork?.occurredAt, this.startAt);
  }

  /** Whether the shift has begun without a check-in. */
  isOverdueAt(now: Date): boolean {
    return !this.readyToWork && Boolean(this.startAt && this.startAt < now);
  }
}

export class RundownCheckIn extends lightCopy(FOLDER, 'service-event', [
  'occurredAt',
  'kind',
  'note',
  'milesToStartSite',
  'viaGps',
  'createdBy',
  'tenderJobScheduleShift',
  'createdAt',
  'occurredLatitude',
  'occurredLongitude',
  'viaMaterialTransactionAcceptance',
]) {
  /** Undefined if the distance is not known. */
  get isNearby(): boolean | undefined {
    return this.milesToStartSite ? this.milesToStartSite <= NEARBY_MILES : undefined;
  }
}

export class RundownDriver extends lightCopy(FOLDER, 'user', ['name', 'mobileNumber'], {
  mobileNumberFormatted: string,
}) {}
export class RundownDriverDay extends lightCopy(FOLDER, 'trucker-shift-set') {}

export const PlainCopies = lightCopies(FOLDER, {
  'tender-job-schedule-shift': ['expectedTimeOfArrivals', 'truckerShiftSet', 'timeZoneId'],
  'expected-time-of-arrival': ['createdAt', 'expectedAt', 'note', 'unsure', 'tenderJobScheduleShift'],
  trucker: ['companyName'],
  broker: ['companyName'],
  customer: ['companyName'],
});
