import { belongsTo, boolean, dateTime, day, hasMany, meta, number, string } from '@core/store/fields';
import type { RecordOf } from '@core/store/record-types';
import { record } from '@data/records/record';
import type { Zone } from '@lib/dates/zone';
import type { Maybe } from '@lib/values/presence';

export interface ShiftAssignmentSummary {
  trucker_company_name?: Maybe<string>;
  driver_name?: Maybe<string>;
  trailer_number?: Maybe<string>;
  tractor_number?: Maybe<string>;
  trailer_classification?: Maybe<string>;
}

export interface LineupStatuses {
  is_accepted: boolean;
  is_offered: boolean;
  is_ordered: boolean;
  is_rejected: boolean;
  is_customer_tender_job_schedule_shift_cancelled: boolean;
}

/** A planned shift: a plan needs one truck for some time. Each offer of it is a tender shift. */
export class JobScheduleShift extends record(
  'job-schedule-shift',
  {
    startAt: dateTime,
    endAt: dateTime,
    startDate: day({ readOnly: true }),
    timeZoneId: string<Zone>({ readOnly: true }),
    /** If true, the shift can start at any time from `startAtMin` to `startAtMax`. */
    isFlexible: boolean,
    startAtMin: dateTime,
    startAtMax: dateTime,
    cancelledAt: dateTime,
    startSiteType: string({ readOnly: true }),
    dispatchInstructions: string,
    isManaged: boolean,
    isPlannedProductive: boolean({ default: true }),
    expectedMaterialTransactionCount: number,
    expectedMaterialTransactionTons: number,
    suppressAutomatedShiftFeedback: boolean,
    isTruckerIncidentCreationAutomated: boolean({ readOnly: true }),
    isTruckerIncidentCreationAutomatedExplicit: boolean,

    job: belongsTo('job', { inverse: 'jobScheduleShifts' }),
    jobSite: belongsTo('job-site', { readOnly: true }),
    customer: belongsTo('customer', { readOnly: true }),
    broker: belongsTo('broker', { readOnly: true }),
    startSite: belongsTo(['job-site', 'material-site', 'parking-site']),
    trailerClassification: belongsTo('trailer-classification'),
    projectLaborClassification: belongsTo('project-labor-classification', { inverse: 'jobScheduleShifts' }),
    lineupJobScheduleShift: belongsTo('lineup-job-schedule-shift', {
      inverse: 'jobScheduleShift',
      readOnly: true,
    }),
    materialPurchaseOrderReleases: hasMany('material-purchase-order-release'),
    fileAttachments: hasMany('file-attachment'),

    tenderJobScheduleShifts: hasMany('tender-job-schedule-shift', { inverse: 'jobScheduleShift' }),
    offeredBrokerTenderJobScheduleShifts: hasMany('tender-job-schedule-shift', { readOnly: true }),
    acceptedBrokerTenderJobScheduleShift: belongsTo('tender-job-schedule-shift', { readOnly: true }),
    acceptedCustomerTenderJobScheduleShift: belongsTo('tender-job-schedule-shift', { readOnly: true }),
    acceptedTrucker: belongsTo('trucker', { readOnly: true }),
    acceptedDriver: belongsTo('user', { readOnly: true }),
    acceptedTrailer: belongsTo('trailer', { readOnly: true }),
    readyToWork: belongsTo('service-event', { readOnly: true }),
    timeCard: belongsTo('time-card', { readOnly: true }),

    meta: meta<{
      time_card_status: { status?: Maybe<string> } | null;
      accepted_shift_assignment: ShiftAssignmentSummary | null;
      lineup_statuses: LineupStatuses;
      job_production_plan_job_name: string | null;
      job_production_plan_job_number: string | null;
      current_user_can_take_action: boolean;
      version_changes: unknown[];
    }>(),
  },
  { is: ['attachable'], knownBy: { job: 'job' } },
) {
  get jobProductionPlan(): RecordOf<'job-production-plan'> | null {
    return this.job?.jobProductionPlan ?? null;
  }

  get addressTimeZoneId() {
    return this.timeZoneId;
  }

  get jobProductionPlanJobName() {
    return this.meta.job_production_plan_job_name;
  }

  get jobProductionPlanJobNumber() {
    return this.meta.job_production_plan_job_number;
  }
}
