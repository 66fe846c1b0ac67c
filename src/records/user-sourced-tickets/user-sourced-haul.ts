import { belongsTo, hasMany, meta, string } from '@core/store/fields';
import { lightCopies, lightCopy } from '@data/records/record';
import { compact } from '@lib/values/presence';

const FOLDER = 'user-sourced-material-transaction';

export class UserSourcedTrip extends lightCopy(FOLDER, 'trip', [], {
  tenderJobScheduleShift: belongsTo('tender-job-schedule-shift', { sync: true }),
  origin: belongsTo(['job-site', 'material-site']),
  destination: belongsTo(['job-site', 'material-site']),
}) {
  get materialSite(): UserSourcedMaterialSite | undefined {
    const end = this.getLocationByModelName('material-site');

    return end instanceof UserSourcedMaterialSite ? end : undefined;
  }

  get jobSite(): UserSourcedJobSite | undefined {
    const end = this.getLocationByModelName('job-site');

    return end instanceof UserSourcedJobSite ? end : undefined;
  }

  /** Returns the first loaded end of the trip whose type contains this text. */
  getLocationByModelName(part: string): UserSourcedJobSite | UserSourcedMaterialSite | undefined {
    const ends: (UserSourcedJobSite | UserSourcedMaterialSite | null)[] = [
      this.peek('origin'),
      this.peek('destination'),
    ];

    return compact(ends).find(({ modelName }) => modelName.includes(part));
  }
}

export class UserSourcedJobShift extends lightCopy(
  FOLDER,
  'job-schedule-shift',
  [
    'startAt',
    'cancelledAt',
    'isFlexible',
    'tenderJobScheduleShifts',
    'acceptedCustomerTenderJobScheduleShift',
  ],
  {
    job: belongsTo('job', { sync: true }),
    acceptedDriver: belongsTo('user', { sync: true, readOnly: true }),
    meta: meta<{ job_production_plan_job_name: string | null }>(),
  },
  { is: ['has-shift-progress'] },
) {
  get acceptedShiftAssignmentData() {
    return this.meta.accepted_shift_assignment;
  }

  get jobProductionPlanJobName() {
    return this.meta.job_production_plan_job_name;
  }
}

export class UserSourcedJob extends lightCopy(FOLDER, 'job', [], {
  jobProductionPlan: belongsTo('job-production-plan', { sync: true }),
  customer: belongsTo('customer', { sync: true }),
}) {}

export class UserSourcedPlan extends lightCopy(
  FOLDER,
  'job-production-plan',
  ['startOn', 'jobName', 'jobNumber', 'rawJobNumber', 'isDriverExpectingMaterialTransactionInspection'],
  {
    tenderJobScheduleShifts: hasMany('tender-job-schedule-shift', { readOnly: true }),
    project: belongsTo('project', { sync: true }),
  },
) {}

export class UserSourcedProject extends lightCopy(FOLDER, 'project') {}

export class UserSourcedJobSite extends lightCopy(FOLDER, 'job-site', ['name', 'addressTimeZoneId']) {}

export class UserSourcedMaterialSite extends lightCopy(
  FOLDER,
  'material-site',
  ['name', 'addressTimeZoneId'],
  {
    materialSupplier: belongsTo('material-supplier', { sync: true }),
  },
) {}

export class UserSourcedSupplier extends lightCopy(FOLDER, 'material-supplier', ['broker'], {
  companyName: string({ readOnly: true }),
}) {}

export class UserSourcedBroker extends lightCopy(FOLDER, 'broker') {}

export const PlainCopies = lightCopies(FOLDER, {
  'tender-job-schedule-shift': ['timeZoneId', 'acceptedTrucker', 'jobScheduleShift'],
  customer: ['companyName'],
  trucker: ['companyName'],
});
