import { string } from '@core/store/fields';
import { lightCopies, lightCopy } from '@data/records/record';
import { ExpectedTimeOfArrival } from '@records/shift-changes/expected-time-of-arrival';
import { isCheckInOnTime } from '@records/shifts/check-in-window';
import { ServiceEvent } from '@records/shifts/service-event';

const FOLDER = 'checkin-rundown';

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
  'job',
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

export class RundownWorkingShift extends lightCopy(FOLDER, 'tender-job-schedule-shift', [
  'startAt',
  'sellerOperationsContactAssignedAt',
  'expectedTimeOfArrivals',
  'truckerShiftSet',
  'timeZoneId',
]) {
  get addressTimeZoneId() {
    return this.timeZoneId;
  }
}

export class RundownCheckIn extends lightCopy(
  FOLDER,
  'service-event',
  ['createdBy', 'tenderJobScheduleShift'],
  {},
  { extends: ServiceEvent },
) {
  /** The list's shifts come without their start sites. Looking for one could send a request for each row. */
  override get computedMilesToStartSite() {
    return null;
  }
}

export class RundownArrival extends lightCopy(
  FOLDER,
  'expected-time-of-arrival',
  ['tenderJobScheduleShift'],
  {},
  { extends: ExpectedTimeOfArrival },
) {}

export class RundownDriver extends lightCopy(FOLDER, 'user', ['name', 'mobileNumber'], {
  mobileNumberFormatted: string,
}) {}
export class RundownDriverDay extends lightCopy(FOLDER, 'trucker-shift-set') {}

export const PlainCopies = lightCopies(FOLDER, {
  trucker: ['companyName'],
  broker: ['companyName'],
  customer: ['companyName'],
  job: ['jobProductionPlan'],
  'job-production-plan': ['status', 'isOnHold'],
});
