import { belongsTo, boolean, hasMany } from '@core/store/fields';
import { lightCopies, lightCopy } from '@data/records/record';

const LIST = 'shifts.list';

/** The light copies behind a customer's and a trucker's list of shifts. */
export class ShiftListShift extends lightCopy(
  LIST,
  'tender-job-schedule-shift',
  ['startAt', 'timeZoneId', 'cancelledAt', 'isExpectingTimeCard'],
  {
    tender: belongsTo('tender', { sync: true, polymorphic: true }),
    jobScheduleShift: belongsTo('job-schedule-shift', { sync: true }),
    acceptedBrokerTenderJobScheduleShift: belongsTo('tender-job-schedule-shift', { sync: true }),
    acceptedTrucker: belongsTo('trucker', { sync: true }),
    sellerOperationsContact: belongsTo('user', { sync: true }),
    trailer: belongsTo('trailer', { sync: true }),
    tractor: belongsTo('tractor', { sync: true }),
    serviceEvents: hasMany('service-event', { sync: true }),
    timeCards: hasMany('time-card', { sync: true }),
    materialTransactions: hasMany('material-transaction', { sync: true }),
    trips: hasMany('trip', { sync: true }),
    currentDriverAssignmentAcknowledgements: hasMany('driver-assignment-acknowledgement', { sync: true }),
  },
) {}

export class ShiftListTender extends lightCopy(LIST, 'tender', ['status']) {}

export class ShiftListBrokerTender extends lightCopy(
  LIST,
  'broker-tender',
  [],
  {},
  { extends: ShiftListTender },
) {}

export class ShiftListCustomerTender extends lightCopy(
  LIST,
  'customer-tender',
  [],
  {},
  { extends: ShiftListTender },
) {}

export class ShiftListPlan extends lightCopy(
  LIST,
  'job-production-plan',
  ['jobName', 'jobNumber', 'status', 'isOnHold'],
  {
    isManagingJobSiteTimes: boolean({ default: false }),
  },
) {}

export class ShiftListAcknowledgement extends lightCopy(LIST, 'driver-assignment-acknowledgement', [], {
  createdBy: belongsTo('user', { sync: true }),
}) {}

export class ShiftListTrip extends lightCopy(LIST, 'trip', [], {
  tenderJobScheduleShift: belongsTo('tender-job-schedule-shift', { sync: true, inverse: 'trips' }),
  materialTransactions: hasMany('material-transaction', { sync: true }),
}) {}

export const PlainCopies = lightCopies(LIST, {
  'job-schedule-shift': ['startAt', 'timeZoneId', 'acceptedTrucker', 'job'],
  job: ['customer', 'jobSite', 'materialSites', 'materialTypes', 'jobProductionPlan'],
  'material-transaction': ['status', 'isVoided'],
  'service-event': ['kind'],
  'time-card': ['status', 'submitAt'],
  customer: ['companyName'],
  trucker: ['companyName'],
  user: ['name'],
  trailer: ['number'],
  tractor: ['number'],
  'job-site': ['name'],
  'material-site': ['name'],
  'material-type': ['name', 'displayName'],
});
