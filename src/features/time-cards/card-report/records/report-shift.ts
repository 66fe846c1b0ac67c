import { belongsTo, hasMany } from '@core/store/fields';
import { lightCopy } from '@data/records/record';

const FOLDER = 'time-card.report';

export class ReportShift extends lightCopy(
  FOLDER,
  'tender-job-schedule-shift',
  ['startAt', 'timeZoneId', 'isManaged', 'billableTravelMinutes'],
  {
    jobScheduleShift: belongsTo('job-schedule-shift', { inverse: 'tenderJobScheduleShifts', sync: true }),
    trailer: belongsTo('trailer', { sync: true }),
    tractor: belongsTo('tractor', { sync: true }),
  },
) {}

export class ReportPlannedShift extends lightCopy(FOLDER, 'job-schedule-shift', ['startDate'], {
  job: belongsTo('job', { sync: true }),
  tenderJobScheduleShifts: hasMany('tender-job-schedule-shift', { inverse: 'jobScheduleShift' }),
  acceptedCustomerTenderJobScheduleShift: belongsTo('tender-job-schedule-shift', { sync: true }),
}) {}

export class ReportJob extends lightCopy(FOLDER, 'job', ['excludeTravelMinutesFromTotalHours'], {
  jobProductionPlan: belongsTo('job-production-plan', { sync: true }),
  jobSite: belongsTo('job-site', { sync: true }),
  materialSites: hasMany('material-site'),
}) {}

export class ReportedPlan extends lightCopy(
  FOLDER,
  'job-production-plan',
  ['externalJobNumber', 'rawJobNumber', 'jobNumber'],
  {
    contractor: belongsTo('contractor', { sync: true }),
  },
) {}

export class ReportJobSite extends lightCopy(FOLDER, 'job-site', ['name', 'addressStateCode']) {}

export class ReportMaterialSite extends lightCopy(FOLDER, 'material-site', ['addressStateCode']) {}

export class ReportContractor extends lightCopy(FOLDER, 'contractor', ['name']) {}

export class ReportTrailer extends lightCopy(FOLDER, 'trailer', ['number'], {
  trailerClassification: belongsTo('trailer-classification', { sync: true }),
}) {}

export class ReportTrailerClassification extends lightCopy(FOLDER, 'trailer-classification', ['name']) {}

export class ReportTractor extends lightCopy(FOLDER, 'tractor', ['number']) {}

export class ReportUser extends lightCopy(FOLDER, 'user', ['name']) {}

export class ReportCustomer extends lightCopy(FOLDER, 'customer', ['companyName', 'defaultContractor']) {}

export class ReportTrucker extends lightCopy(FOLDER, 'trucker', ['companyName']) {}
