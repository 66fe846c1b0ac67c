import { belongsTo, hasMany, meta } from '@core/store/fields';
import { lightCopies, lightCopy } from '@data/records/record';
import { sortByDate } from '@lib/dates/compare-dates';
import { capitalize } from '@lib/text/casing';
import { joinPresent } from '@lib/text/join';
import type { Maybe } from '@lib/values/presence';
import { lacksNewInvoice, standingInvoices } from '@records/invoices/standing-invoices';
import { impliedEndAt, impliedStartAt, type ImpliedTimes } from '@records/shifts/implied-times';
import type { ShiftAssignmentSummary } from '@records/shifts/job-schedule-shift';
import { missingRateOf } from '@records/time-cards/missing-rate';
import { ownHours } from '@records/time-cards/own-hours';
import { endAtDateOf } from '@records/time-cards/total-minutes';
import { TRAVEL_HOURS } from '@records/units/unit-of-measure';

const FOLDER = 'time-card.approvals';

/** The light copy of a card in the lists that wait for approval. */
export class ApprovalCard extends lightCopy(
  FOLDER,
  'time-card',
  // oxfmt-ignore
  [
    'status', 'ticketNumber', 'startAt', 'endAt', 'downMinutes', 'addressTimeZoneId', 'totalHours', 'totalCustomerHours',
    'explicitIsInvoiceableWhenApproved',
    'broker', 'customer', 'trucker', 'jobScheduleShift', 'acceptedCustomerTenderJobScheduleShift', 'tenderJobScheduleShift',
    'invoices', 'timeCardStatusChanges', 'timeCardApprovalAudit',
  ],
  {
    fileAttachments: hasMany('file-attachment', { readOnly: true }),
    serviceTypeUnitOfMeasureQuantities: hasMany('service-type-unit-of-measure-quantity', { readOnly: true }),
  },
) {
  get endAtDate(): Date | null {
    return endAtDateOf(this);
  }

  get ownHours(): Maybe<number> {
    return ownHours(this);
  }

  get standingInvoices(): ApprovalInvoice[] {
    return standingInvoices(this.invoices);
  }

  get isInvoiced(): boolean {
    return this.standingInvoices.length > 0;
  }

  /** Whether the card still needs an invoice. If only one side's invoice was voided, that side is billed again. */
  get isToBeBilled(): boolean {
    return this.status === 'approved' && (!this.isInvoiced || lacksNewInvoice(this.invoices));
  }

  /** Names a line without a rate, as a warning. The server decides what it does not bill. */
  get missingRate(): string | undefined {
    return missingRateOf(this.serviceTypeUnitOfMeasureQuantities);
  }

  get canUnapprove(): boolean {
    return this.status === 'approved' && !this.isInvoiced;
  }

  get latestStatusChange(): ApprovalStatusChange | undefined {
    return sortByDate(this.timeCardStatusChanges, 'changedAt').at(-1);
  }

  get searchString(): string {
    const shift = this.jobScheduleShift;

    return joinPresent(
      [
        this.id,
        this.ticketNumber,
        this.customer?.companyName,
        shift?.jobProductionPlanJobName,
        shift?.jobProductionPlanJobNumber,
        ...Object.values(shift?.assignment ?? {}),
      ],
      ' ',
    ).toLowerCase();
  }
}

export class ApprovalPlannedShift extends lightCopy(
  FOLDER,
  'job-schedule-shift',
  ['startAt', 'timeZoneId'],
  { meta: meta<{ job_production_plan_job_name: string; job_production_plan_job_number: string }>() },
  { is: ['has-shift-progress'] },
) {
  get assignment(): ShiftAssignmentSummary {
    return this.meta.accepted_shift_assignment ?? {};
  }

  get jobProductionPlanJobName(): Maybe<string> {
    return this.meta.job_production_plan_job_name;
  }

  get jobProductionPlanJobNumber(): Maybe<string> {
    return this.meta.job_production_plan_job_number;
  }
}

export class ApprovalShift extends lightCopy(
  FOLDER,
  'tender-job-schedule-shift',
  ['impliedTimeCardStartAt', 'timeZoneId'],
  { meta: meta<ImpliedTimes>() },
) {
  get impliedStartAt(): Date | null {
    return impliedStartAt(this);
  }

  get impliedEndAt(): Date | null {
    return impliedEndAt(this);
  }
}

export class ApprovalQuantity extends lightCopy(FOLDER, 'service-type-unit-of-measure-quantity', [
  'serviceTypeUnitOfMeasure',
  'quantity',
  'rateAmountBroker',
  'rateStatusBroker',
  'rateStatusCustomer',
  'rateAmountCustomer',
]) {
  get label(): string | undefined {
    const { serviceType, unitOfMeasure } = this.serviceTypeUnitOfMeasure ?? {};
    if (!serviceType || !unitOfMeasure) return undefined;

    return capitalize(joinPresent([serviceType.abbreviation, unitOfMeasure.abbreviation], ' / '));
  }

  /** Whether this line pays the hours of the way to, during or from the work. */
  get isTransportationTravelHour(): boolean {
    return TRAVEL_HOURS.includes(this.serviceTypeUnitOfMeasure?.unitOfMeasure?.name ?? '');
  }

  get isApplied(): boolean {
    return (this.quantity ?? 0) > 0 && (this.rateAmountBroker ?? 0) > 0;
  }
}

export class ApprovalBillableUnit extends lightCopy(FOLDER, 'service-type-unit-of-measure', ['name'], {
  serviceType: belongsTo('service-type'),
  unitOfMeasure: belongsTo('unit-of-measure'),
}) {}

export class ApprovalStatusChange extends lightCopy(FOLDER, 'time-card-status-change', [
  'timeCard',
  'changedBy',
  'changedAt',
  'comment',
  'status',
]) {}

export class ApprovalAudit extends lightCopy(FOLDER, 'time-card-approval-audit', ['user', 'note'], {
  meta: meta<{ current_user_can_destroy: boolean }>(),
}) {
  get currentUserCanDestroy(): Maybe<boolean> {
    return this.meta.current_user_can_destroy;
  }
}

export class ApprovalInvoice extends lightCopy(FOLDER, 'invoice', ['status']) {}

export class ApprovalBrokerInvoice extends lightCopy(
  FOLDER,
  'broker-invoice',
  [],
  {},
  { extends: ApprovalInvoice },
) {}

export class ApprovalTruckerInvoice extends lightCopy(
  FOLDER,
  'trucker-invoice',
  [],
  {},
  { extends: ApprovalInvoice },
) {}

export const PlainCopies = lightCopies(FOLDER, {
  'service-type': ['abbreviation'],
  'unit-of-measure': ['abbreviation', 'name'],
  'file-attachment': ['fileName', 'objectKey'],
  broker: ['isAuditingTimeCardApprovals', 'auditTimeCardApprovalsStartOn'],
  customer: ['companyName', 'isAuditingTimeCardApprovals'],
  trucker: ['companyName'],
  user: ['name'],
});
