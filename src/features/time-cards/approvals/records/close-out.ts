import { belongsTo, meta } from '@core/store/fields';
import { lightCopy } from '@data/records/record';
import type { Maybe } from '@lib/values/presence';
import { approvalProcessOf, isApprovedByForeman } from '@records/time-cards/approval-processes';

const FOLDER = 'time-card.status';

/** The light copy of a card in the dashboard of open work. */
export class CloseOutCard extends lightCopy(FOLDER, 'time-card', ['startAt', 'endAt', 'status', 'submitAt'], {
  trucker: belongsTo('trucker', { sync: true }),
  customer: belongsTo('customer', { sync: true }),
  broker: belongsTo('broker', { sync: true }),
  timeCardPayrollCertification: belongsTo('time-card-payroll-certification', {
    inverse: 'timeCard',
    sync: true,
  }),
  timeCardApprovalAudit: belongsTo('time-card-approval-audit', { sync: true }),
  meta: meta<{ is_payroll_certification_required: boolean }>(),
}) {
  get isPayrollCertificationRequired(): boolean {
    return this.meta.is_payroll_certification_required ?? false;
  }

  get isAudited(): boolean {
    return Boolean(this.timeCardApprovalAuditId);
  }

  get isAuditingTimeCardApprovals(): boolean {
    return Boolean(this.broker?.isAuditingTimeCardApprovals || this.customer?.isAuditingTimeCardApprovals);
  }
}

export class CloseOutShift extends lightCopy(FOLDER, 'tender-job-schedule-shift', ['startAt', 'timeZoneId'], {
  acceptedTrucker: belongsTo('trucker', { sync: true, alias: 'trucker' }),
  jobScheduleShift: belongsTo('job-schedule-shift', { sync: true }),
}) {
  get jobProductionPlan(): Maybe<CloseOutPlan> {
    return this.jobScheduleShift?.job?.jobProductionPlan;
  }

  get jobSite(): Maybe<CloseOutJobSite> {
    return this.jobScheduleShift?.jobSite;
  }

  get customer(): Maybe<CloseOutCustomer> {
    return this.jobScheduleShift?.customer;
  }

  get broker(): Maybe<CloseOutBranch> {
    return this.jobScheduleShift?.broker;
  }

  get endAt(): Maybe<Date> {
    return this.jobScheduleShift?.endAt;
  }

  get defaultTimeCardApprovalProcess(): string {
    return approvalProcessOf(this);
  }

  get isExpectingTimeCardPreApproval(): boolean {
    return isApprovedByForeman(this);
  }
}

export class CloseOutPlannedShift extends lightCopy(
  FOLDER,
  'job-schedule-shift',
  ['endAt', 'acceptedCustomerTenderJobScheduleShift'],
  {
    customer: belongsTo('customer', { sync: true }),
    broker: belongsTo('broker', { sync: true }),
    job: belongsTo('job', { sync: true }),
    jobSite: belongsTo('job-site', { sync: true }),
  },
) {}

export class CloseOutJob extends lightCopy(FOLDER, 'job', [], {
  jobProductionPlan: belongsTo('job-production-plan', { sync: true }),
}) {}

export class CloseOutPlan extends lightCopy(FOLDER, 'job-production-plan', [
  'jobName',
  'jobNumber',
  'isExpectingDriverFieldApprovalTimeCard',
  'defaultTimeCardApprovalProcess',
]) {}

export class CloseOutJobSite extends lightCopy(FOLDER, 'job-site', ['defaultTimeCardApprovalProcess']) {}

export class CloseOutCustomer extends lightCopy(FOLDER, 'customer', [
  'companyName',
  'isAuditingTimeCardApprovals',
  'defaultTimeCardApprovalProcess',
]) {}

export class CloseOutBranch extends lightCopy(FOLDER, 'broker', ['isAuditingTimeCardApprovals']) {}

export class CloseOutTrucker extends lightCopy(FOLDER, 'trucker', ['companyName']) {}

export class CloseOutCertification extends lightCopy(
  FOLDER,
  'time-card-payroll-certification',
  ['createdBy'],
  {
    timeCard: belongsTo('time-card', { inverse: 'timeCardPayrollCertification' }),
  },
) {}

export class CloseOutAudit extends lightCopy(FOLDER, 'time-card-approval-audit', []) {}
