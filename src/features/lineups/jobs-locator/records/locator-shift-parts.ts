import { belongsTo, hasMany } from '@core/store/fields';
import { lightCopy } from '@data/records/record';

export class LocatorTender extends lightCopy(
  'jobs-locator',
  'tender',
  ['status'],
  {},
  { polymorphicTypes: ['jobs-locator.broker-tender', 'jobs-locator.customer-tender'] },
) {}

export class LocatorBrokerTender extends lightCopy(
  'jobs-locator',
  'broker-tender',
  [],
  {},
  { extends: LocatorTender },
) {}

export class LocatorCustomerTender extends lightCopy(
  'jobs-locator',
  'customer-tender',
  [],
  {},
  { extends: LocatorTender },
) {}

export class LocatorPlannedShift extends lightCopy('jobs-locator', 'job-schedule-shift', [], {
  startSite: belongsTo(['job-site', 'material-site'], { sync: true }),
}) {
  get isStartSiteJobSite(): boolean {
    return this.startSite?.isMaterialSite === false;
  }
}

export class LocatorPreApproval extends lightCopy('jobs-locator', 'time-card-pre-approval') {}

export class LocatorTimeCard extends lightCopy('jobs-locator', 'time-card', ['startAt', 'endAt'], {
  tenderJobScheduleShift: belongsTo('tender-job-schedule-shift', { inverse: 'timeCards', sync: true }),
}) {}

export class LocatorDriverDay extends lightCopy('jobs-locator', 'trucker-shift-set', [], {
  tenderJobScheduleShifts: hasMany('tender-job-schedule-shift', { inverse: 'truckerShiftSet', sync: true }),
}) {
  get hasMultipleShifts(): boolean {
    return this.tenderJobScheduleShifts.filter((shift) => !shift.cancelledAt).length > 1;
  }
}

export class LocatorServiceEvent extends lightCopy(
  'jobs-locator',
  'service-event',
  ['kind', 'createdAt', 'occurredAt', 'milesToStartSite'],
  {
    createdBy: belongsTo('user', { sync: true }),
    tenderJobScheduleShift: belongsTo('tender-job-schedule-shift', { inverse: 'serviceEvents' }),
  },
) {}
