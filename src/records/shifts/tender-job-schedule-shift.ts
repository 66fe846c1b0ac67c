import { lazy } from '@core/reactive/lazy';
import { belongsTo, boolean, dateTime, hasMany, json, list, meta, number, string } from '@core/store/fields';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { type Task, task } from '@core/tasks/task';
import { type Validations, validations } from '@core/validation/validations';
import { record } from '@data/records/record';
import type { OutgoingResource } from '@data/server/document';
import { Store } from '@data/store/store';
import type { Zone } from '@lib/dates/zone';
import { toNumber } from '@lib/numbers/parse-number';
import { sumBy } from '@lib/numbers/statistics';
import { Clock } from '@platform/clock/clock';
import { SessionUser } from '@session/user/session-user';
import { withoutAbandoned } from '../incidents/without-abandoned';
import { arrivalEstimateOf } from '../shift-changes/arrival-estimate-of';
import { approvalProcessOf, isApprovedByForeman } from '../time-cards/approval-processes';
import { ServiceTypeUnitOfMeasureQuantityItem } from '../time-cards/service-type-unit-of-measure-quantity-item';
import { checkOutTime } from './check-out-time';
import { impliedEndAt, impliedStartAt } from './implied-times';
import type { TenderShiftMeta } from './tender-shift-meta';
import { timeCardPreApprovalDefaults } from './time-card-pre-approval-defaults';
import {
  trailerMatchesTenderedClassification,
  validTrailerClassifications,
} from './valid-trailer-classifications';

/** How many hours before the start a driver may check in, in spite of the name. */
export const MIN_HOURS_CAN_CHECK_OUT = 2;
/** The most hours that a shift or a time card can last. */
export const MAX_WORK_HOURS = 18;

export const DEFAULT_EXPECTING_MATERIAL_TRANSACTIONS_MESSAGE = 'Enter a ticket for every load of this shift.';

/**
 * One offer of a planned shift: by a customer to its branch, or by a branch to a trucker. If the trucker accepts it, it is the
 * working shift, which has the driver, the tickets and the time card.
 */
export class TenderJobScheduleShift extends record(
  'tender-job-schedule-shift',
  {
    startAt: dateTime({ readOnly: true }),
    endAt: dateTime({ readOnly: true }),
    updatedAt: dateTime({ readOnly: true }),
    timeZoneId: string<Zone>({ readOnly: true }),
    cancelledAt: dateTime,
    tenderType: string<'BrokerTender' | 'CustomerTender'>({ readOnly: true }),
    isManaged: boolean({ readOnly: true }),
    sellerOperationsContactAssignedAt: dateTime({ readOnly: true }),
    disablePreStartNotifications: boolean,
    isAutomatedJobSiteTimeCreationDisabled: boolean,

    isExpectingMaterialTransactions: boolean,
    expectingMaterialTransactionsMessage: string,
    materialTransactionTonsMax: number,
    truckerCanCreateMaterialTransactions: boolean,

    isExpectingTimeCard: boolean({ readOnly: true }),
    explicitIsExpectingTimeCard: json<boolean>({ default: null }),
    impliedTimeCardStartAt: dateTime({ readOnly: true }),
    billableTravelMinutes: number,
    hoursAfterWhichOvertimeApplies: number,
    /** Save this as true to set `hoursAfterWhichOvertimeApplies` back to its default. */
    resetHoursAfterWhichOvertimeApplies: boolean({ sent: 'whenSet' }),
    isTimeCardPayrollCertificationRequired: boolean({ readOnly: true }),
    isTimeCardPayrollCertificationRequiredExplicit: boolean,
    rates: list<{ service_type_unit_of_measure_id: number }>({ readOnly: true }),

    tender: belongsTo('tender', { polymorphic: true, inverse: 'tenderJobScheduleShifts' }),
    brokerTender: belongsTo('broker-tender', { readOnly: true }),
    jobScheduleShift: belongsTo('job-schedule-shift', { inverse: 'tenderJobScheduleShifts' }),
    acceptedBrokerTenderJobScheduleShift: belongsTo('tender-job-schedule-shift', { readOnly: true }),
    acceptedTrucker: belongsTo('trucker', { readOnly: true, alias: 'trucker' }),
    statusChangedBy: belongsTo('user', { readOnly: true }),
    lineupTrailerClassification: belongsTo('trailer-classification', { readOnly: true }),

    /** The fields with "Draft" in their name hold a driver and vehicles that the trucker has chosen but not confirmed. */
    sellerOperationsContact: belongsTo('user', { alias: 'driver' }),
    sellerOperationsContactDraft: belongsTo('user'),
    trailer: belongsTo('trailer'),
    trailerDraft: belongsTo('trailer'),
    tractor: belongsTo('tractor'),
    truckerShiftSet: belongsTo('trucker-shift-set', {
      inverse: 'tenderJobScheduleShifts',
      alias: 'driverDay',
    }),
    currentDriverAssignmentAcknowledgements: hasMany('driver-assignment-acknowledgement', {
      inverse: 'tenderJobScheduleShift',
    }),
    expectedTimeOfArrivals: hasMany('expected-time-of-arrival', { inverse: 'tenderJobScheduleShift' }),

    serviceEvents: hasMany('service-event', { inverse: 'tenderJobScheduleShift' }),
    readyToWork: belongsTo('service-event', { readOnly: true }),
    trips: hasMany('trip', { inverse: 'tenderJobScheduleShift' }),
    materialTransactions: hasMany('material-transaction', { readOnly: true }),
    materialPurchaseOrderReleases: hasMany('material-purchase-order-release', {
      inverse: 'tenderJobScheduleShift',
    }),
    timeCards: hasMany('time-card', { inverse: 'tenderJobScheduleShift' }),
    timeCardPreApproval: belongsTo('time-card-pre-approval', {
      inverse: 'tenderJobScheduleShift',
      readOnly: true,
    }),
    shiftFeedbacks: hasMany('shift-feedback', { inverse: 'tenderJobScheduleShift' }),
    jobProductionPlanBroadcastMessages: hasMany('job-production-plan-broadcast-message', {
      inverse: 'tenderJobScheduleShift',
    }),
    incidents: hasMany('incident', { readOnly: true }),
    productionIncidents: hasMany('production-incident', { readOnly: true }),

    meta: meta<TenderShiftMeta>(),
  },
  { is: ['subject'] },
) {
  @lazy get validations(): Validations {
    return validations(this, () => ({ trailer: trailerMatchesTenderedClassification(this) }));
  }

  get addressTimeZoneId() {
    return this.timeZoneId;
  }

  get isBrokerShift(): boolean {
    return this.tenderType ? this.tenderType === 'BrokerTender' : this.tenderModelName === 'broker-tender';
  }

  /** The working shift. For a customer's offer, this is the shift that a trucker has accepted. */
  get brokerShift(): TenderJobScheduleShift | null {
    return this.isBrokerShift ? this : this.acceptedBrokerTenderJobScheduleShift;
  }

  get job(): RecordOf<'job'> | null {
    return this.jobScheduleShift?.job ?? null;
  }

  get jobSite(): RecordOf<'job-site'> | null {
    return this.jobScheduleShift?.jobSite ?? null;
  }

  get jobProductionPlan(): RecordOf<'job-production-plan'> | null {
    return this.jobScheduleShift?.jobProductionPlan ?? null;
  }

  get customer(): RecordOf<'customer'> | null {
    return this.jobScheduleShift?.customer ?? null;
  }

  get broker(): RecordOf<'broker'> | null {
    return this.jobScheduleShift?.broker ?? null;
  }

  get hasDriverAssigned() {
    return Boolean(this.driverId);
  }

  get requestedTrailerClassification(): RecordOf<'trailer-classification'> | null {
    return this.lineupTrailerClassification ?? this.jobScheduleShift?.trailerClassification ?? null;
  }

  /** The check-in. */
  get readyToWorkServiceEvent(): RecordOf<'service-event'> | undefined {
    return this.serviceEvents.find(({ kind }) => kind === 'ready_to_work');
  }

  get workStartAtServiceEvent(): RecordOf<'service-event'> | undefined {
    return this.serviceEvents.find(({ kind }) => kind === 'work_start_at');
  }

  get expectedTimeOfArrival(): RecordOf<'expected-time-of-arrival'> | undefined {
    return arrivalEstimateOf(this);
  }

  get hasEnded(): boolean {
    return Boolean(this.endAt && this.endAt < this.use(Clock).now());
  }

  /** False once the shift has a time card, because somebody has worked. */
  get canBeCancelled(): boolean {
    return !this.isNew && !this.cancelledAt && this.idsOf('timeCards').length === 0;
  }

  get hasTimeCards(): boolean {
    return this.timeCards.length > 0;
  }

  get hasApprovedTimeCards(): boolean {
    return this.timeCards.some(({ isApproved }) => isApproved);
  }

  get totalRevenueAmount(): number {
    return sumBy(this.timeCards, 'revenueAmount');
  }

  get totalCostAmount(): number {
    return sumBy(this.timeCards, 'costAmount');
  }

  get impliedStartAt(): Date | null {
    return impliedStartAt(this);
  }

  get impliedEndAt(): Date | null {
    return impliedEndAt(this);
  }

  /** "field" if the foreman approves the hours at the job site, or "admin" if the office does. */
  get defaultTimeCardApprovalProcess(): string {
    return approvalProcessOf(this);
  }

  get isExpectingTimeCardPreApproval(): boolean {
    return isApprovedByForeman(this);
  }

  get canCurrentUserPreApproveTimeCard() {
    return this.meta.can_current_user_pre_approve_time_card ?? false;
  }

  get downMinutesEstimate() {
    return toNumber(this.meta.estimated_down_minutes);
  }

  get tons() {
    return toNumber(this.meta.total_accepted_tons);
  }

  get loadCountAccepted() {
    return toNumber(this.meta.total_accepted_transactions);
  }

  get tonMilesAccepted() {
    return toNumber(this.meta.total_accepted_ton_miles);
  }

  get loadMilesAccepted() {
    return toNumber(this.meta.total_accepted_load_miles);
  }

  get tonMinutesAccepted() {
    return toNumber(this.meta.total_accepted_ton_minutes);
  }

  get loadMinutesAccepted() {
    return toNumber(this.meta.total_accepted_load_minutes);
  }

  @lazy get calculateValidTrailerClassificationsTask(): Task<readonly RecordOf<'trailer-classification'>[]> {
    return task(this as TenderJobScheduleShift, function* (): Flow<
      readonly RecordOf<'trailer-classification'>[]
    > {
      return yield* validTrailerClassifications(this, { reloads: true });
    });
  }

  /**
   * Creates an unsaved time card. It starts at the check-in or a similar event, or else as planned. Only the driver's own card has an
   * end already.
   */
  @lazy get newTimeCardTask(): Task<RecordOf<'time-card'>> {
    return task(this as TenderJobScheduleShift, function* (): Flow<RecordOf<'time-card'>> {
      const plannedShift = yield* this.load('jobScheduleShift');
      const startAt = this.impliedStartAt ?? this.startAt;
      const isOwn = this.sellerOperationsContactId === this.use(SessionUser).userId;

      return this.use(Store).create('time-card', {
        tenderJobScheduleShift: this,
        brokerTenderId: this.isBrokerShift ? this.tenderId : null,
        jobId: plannedShift?.jobId,
        addressTimeZoneId: this.timeZoneId,
        startAt,
        endAt: isOwn && startAt ? yield* checkOutTime(this, startAt) : null,
      });
    });
  }

  /** Returns the pre-approval of the working shift. If there is none, this creates an unsaved one with default values. */
  @lazy get getTimeCardPreApprovalTask(): Task<RecordOf<'time-card-pre-approval'> | null> {
    return task(
      this as TenderJobScheduleShift,
      function* (): Flow<RecordOf<'time-card-pre-approval'> | null> {
        if (this.isNew) return null;

        const workingShift = this.isBrokerShift
          ? this
          : yield* this.load('acceptedBrokerTenderJobScheduleShift');
        if (!workingShift) return null;

        const stored = yield* workingShift.load('timeCardPreApproval');
        if (stored) return stored;

        const defaults = yield* timeCardPreApprovalDefaults(this, workingShift);

        return this.use(Store).create('time-card-pre-approval', {
          ...defaults,
          tenderJobScheduleShift: workingShift,
          delayAutomaticSubmissionAfterHours: defaults.delayAutomaticSubmissionAfterHours ?? false,
          maximumQuantitiesAttributes: defaults.maximumQuantitiesAttributes.map(
            (item) => new ServiceTypeUnitOfMeasureQuantityItem(this.app, item),
          ),
        });
      },
    );
  }

  /** Whether an incident still keeps the truck from working. Its time card cannot be complete before that ends. */
  get isDownTimeIncidentWithoutEndAt(): boolean {
    return withoutAbandoned(this.incidents).some(({ isDownTime, endAt }) => isDownTime && !endAt);
  }

  /** Until the shift has ended, the server sets the tractor that belongs to the trailer. So the client does not send one. */
  override beforeSave({ relationships }: OutgoingResource): void {
    if (!this.hasEnded) delete relationships.tractor;
  }
}
