import { lazy } from '@core/reactive/lazy';
import { belongsTo, boolean, dateTime, hasMany, meta, number, string } from '@core/store/fields';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { type Task, task } from '@core/tasks/task';
import { all } from '@core/tasks/waits';
import { validates } from '@core/validation/validates';
import { type Validations, validations } from '@core/validation/validations';
import { record } from '@data/records/record';
import { Store } from '@data/store/store';
import { sortByDate } from '@lib/dates/compare-dates';
import type { Zone } from '@lib/dates/zone';
import { roundTo } from '@lib/numbers/arithmetic';
import type { Rights } from '@session/rights/rights';
import { RightsResolver } from '@session/rights/rights-resolver';
import { standingInvoices } from '../invoices/standing-invoices';
import { checkTimeOff } from '../validators/hours-rules';
import { timeCardQuantities, uniqueTicketNumber } from '../validators/time-card-rules';
import { approvalProcessOf } from './approval-processes';
import { isEditableStatus, type TimeCardStatus } from './time-card-statuses';
import { calculateTotalMinutes, endAtDateOf } from './total-minutes';

interface TimeCardMeta {
  current_user_can_update_time_card: boolean;
  current_user_can_audit: boolean;
  is_payroll_certification_required: boolean;
}

/** A driver's hours on one working shift. To change its status, save a time-card action. */
export class TimeCard extends record(
  'time-card',
  {
    status: string<TimeCardStatus>({ default: 'editing', readOnly: true }),
    ticketNumber: string,
    startAt: dateTime,
    /** The end as it was entered. For a card that ends on the next day, use `endAtDate`. */
    endAt: dateTime,
    downMinutes: number,
    submittedTravelMinutes: number,
    skipQuantityValidation: boolean({ sent: 'whileOn' }),
    explicitIsTrailerRequiredForApproval: boolean,
    explicitIsInvoiceableWhenApproved: boolean,
    /** Set if the card has another approval process than its plan. Read `approvalProcess` instead. */
    explicitApprovalProcess: string({ key: 'approval-process' }),
    /**
     * If true, the card cannot have an unusual number of hours or tons. Forms set this to false when the user has confirmed the
     * number.
     */
    isSTUOMQValidationRequired: boolean({ default: true, clientOnly: true }),

    addressTimeZoneId: string<Zone>({ readOnly: true }),
    customerTravelMinutes: number({ readOnly: true }),
    truckerTravelMinutes: number({ readOnly: true }),
    excludeTravelMinutesFromTotalHours: boolean({ readOnly: true }),
    totalHours: number({ readOnly: true }),
    totalCustomerHours: number({ readOnly: true }),
    /** What the customer pays. */
    customerAmount: number({ readOnly: true }),
    /** What the trucker gets. */
    brokerAmount: number({ readOnly: true }),
    revenueAmount: number({ readOnly: true }),
    costAmount: number({ readOnly: true }),
    submitAt: dateTime({ readOnly: true }),
    isProcessed: boolean({ readOnly: true }),
    isManagementService: boolean({ readOnly: true }),
    isTimeCardStartAtEvidenceRequired: boolean({ readOnly: true }),
    canDelete: boolean({ readOnly: true }),
    currentUserCanApprove: boolean({ readOnly: true }),
    createdAt: dateTime({ readOnly: true }),

    tenderJobScheduleShift: belongsTo('tender-job-schedule-shift'),
    brokerTender: belongsTo('broker-tender'),
    acceptedCustomerTenderJobScheduleShift: belongsTo('tender-job-schedule-shift', { readOnly: true }),
    jobScheduleShift: belongsTo('job-schedule-shift', { readOnly: true }),
    job: belongsTo('job', { readOnly: true }),
    jobSite: belongsTo('job-site', { readOnly: true }),
    jobProductionPlan: belongsTo('job-production-plan', { inverse: 'timeCards', readOnly: true }),
    broker: belongsTo('broker', { readOnly: true }),
    customer: belongsTo('customer', { readOnly: true }),
    trucker: belongsTo('trucker', { readOnly: true }),
    driver: belongsTo('user', { readOnly: true }),
    tractor: belongsTo('tractor', { readOnly: true }),
    trailer: belongsTo('trailer', { readOnly: true }),

    invoices: hasMany('invoice', { readOnly: true }),
    timeCardStatusChanges: hasMany('time-card-status-change', { inverse: 'timeCard', readOnly: true }),
    timeCardCostCodeAllocation: belongsTo('time-card-cost-code-allocation', { readOnly: true }),
    timeCardApprovalAudit: belongsTo('time-card-approval-audit', { inverse: 'timeCard', readOnly: true }),
    timeCardPayrollCertification: belongsTo('time-card-payroll-certification', {
      inverse: 'timeCard',
      readOnly: true,
    }),

    meta: meta<TimeCardMeta>(),
  },
  {
    is: ['quantifies', 'attachable', 'commentable'],
  },
) {
  @lazy get validations(): Validations {
    return validations(this, () => ({
      ticketNumber: uniqueTicketNumber(this),
      downMinutes: validates.inline(() =>
        checkTimeOff(this.downMinutes, { startAt: this.startAt, endAt: this.endAtDate }),
      ),
      serviceTypeUnitOfMeasureQuantities: timeCardQuantities(this),
    }));
  }

  get isEditable(): boolean {
    return isEditableStatus(this.status);
  }

  get isSubmitted(): boolean {
    return this.status === 'submitted';
  }

  get isApproved(): boolean {
    return this.status === 'approved';
  }

  /** Whether the card is on an invoice that was not voided. Its hours and amounts are then final. */
  get isInvoiced(): boolean {
    return standingInvoices(this.invoices).length > 0;
  }

  get isPayrollCertificationRequired(): boolean {
    return this.meta.is_payroll_certification_required ?? false;
  }

  get approvalProcess(): string {
    return this.explicitApprovalProcess || approvalProcessOf(this.tenderJobScheduleShift ?? {});
  }

  get latestStatusChange(): RecordOf<'time-card-status-change'> | undefined {
    return sortByDate(this.timeCardStatusChanges, 'changedAt').at(-1);
  }

  get endAtDate(): Date | null {
    return endAtDateOf(this);
  }

  /** What the customer pays, or what the trucker is paid for. */
  calculateTotalMinutes(kind: 'customer' | 'trucker'): number | null {
    return calculateTotalMinutes(this, kind);
  }

  get customerTotalMinutes(): number | null {
    return this.calculateTotalMinutes('customer');
  }

  get truckerTotalMinutes(): number | null {
    return this.calculateTotalMinutes('trucker');
  }

  /** The hours from the start to the end that were entered. `totalHours` only changes with the save. */
  get hoursOfTimes(): number | null {
    const minutes = this.truckerTotalMinutes;
    return minutes === null ? null : roundTo(minutes / 60, 2);
  }

  get isCustomerCostPluses() {
    return this.serviceTypeUnitOfMeasureQuantities.filter(({ isCustomerCostPlus }) => isCustomerCostPlus);
  }

  get isCustomerCostPlus(): boolean {
    return this.isCustomerCostPluses.length > 0;
  }

  get brokerInvoice(): RecordOf<'broker-invoice'> | undefined {
    return standingInvoices(this.invoices).find((invoice) => invoice.isA('broker-invoice'));
  }

  get truckerInvoice(): RecordOf<'trucker-invoice'> | undefined {
    return standingInvoices(this.invoices).find((invoice) => invoice.isA('trucker-invoice'));
  }

  /** The user's rights in the card's own branch and customer, which need not be in view. */
  private get rights(): Rights {
    const { brokerId, customerId } = this;
    return this.use(RightsResolver).rightsAt({ branch_id: brokerId ?? '', customer_id: customerId ?? '' });
  }

  get isUserAdmin(): boolean {
    return this.rights.isAdmin;
  }

  get isUserBranchMember(): boolean {
    return this.rights.isMemberOfBranch;
  }

  get isUserBranchManager(): boolean {
    return this.rights.isUserBranchManager;
  }

  /** Whether the user is one of the customer's own managers. The branch's people are not. */
  get isUserCustomerManager(): boolean {
    return this.rights.isManagerMemberOfCustomer;
  }

  /** Adds an unsaved line for each billable unit whose quantity somebody has to enter. */
  @lazy get buildServiceTypeUnitOfMeasureQuantitiesTask(): Task<void> {
    return task(this as TimeCard, { policy: 'restartable' }, function* (): Flow {
      const job = yield* this.load('job');
      // Loads both at the same time. Otherwise, a driver on a bad connection could wait for the form twice as long.
      const [units = [], lines] = yield* all([
        job?.loadLatest('serviceTypeUnitOfMeasures'),
        this.loadLatest('serviceTypeUnitOfMeasureQuantities'),
      ]);

      for (const unit of units) {
        const hasLine = lines.some((line) => line.serviceTypeUnitOfMeasureId === unit.id);
        if (hasLine || unit.areQuantitiesCreatedAutomatically) continue;

        this.use(Store).create('service-type-unit-of-measure-quantity', {
          quantifies: this,
          serviceTypeUnitOfMeasure: unit,
        });
      }
    });
  }
}
