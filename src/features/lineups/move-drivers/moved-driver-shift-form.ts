import { type ErrorObject, errorObjectsOf } from '@core/errors/server-error';
import { tracked } from '@core/reactive/tracked';
import { App } from '@core/services/app';
import { Owner } from '@core/services/owner';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { saveValues } from '@data/persistence/save-values';
import { Store } from '@data/store/store';
import { type StartSiteKey, startSiteValues } from '@features/shifts/editing/start-site-key';
import { loadShiftForForms } from '@features/time-cards/pre-approval/load-shift-for-forms';
import { setTimeCardPreApprovalDefaults } from '@features/time-cards/pre-approval/pre-approval-defaults';
import { addHours } from '@lib/dates/instant';
import { type Maybe, compact } from '@lib/values/presence';
import { Clock } from '@platform/clock/clock';
import { USUAL_SHIFT_HOURS } from '@records/shifts/implied-times';
import { TimeCardPreApproval } from '@records/time-cards/time-card-pre-approval';
import { type Step, finish } from '@ui/forms/step';

type PlannedShift = RecordOf<'job-schedule-shift'>;

/** A driver who is at work on another shift. */
export interface MovableDriverOption {
  tender_job_schedule_shift_id: string | number;
  driver_name?: Maybe<string>;
  trailer_number?: Maybe<string>;
  tractor_number?: Maybe<string>;
}

export interface MoveSettings {
  isReadyToDispatch: boolean;
  suppressAutomatedShiftFeedback: boolean;
}

export type LineupShiftValues = Pick<
  RecordOf<'lineup-job-schedule-shift'>,
  'jobScheduleShiftId' | 'truckerId' | 'driverId' | 'trailerClassificationId' | 'isReadyToDispatch'
>;

/** Puts a new shift on the lineup, or fails with the reason. The host knows which lineup that is. */
export type CreateLineupShift = (values: LineupShiftValues) => Step;

interface Options {
  jobId: string;
  driverOption: MovableDriverOption;
  startAt: Date;
  startSite: Maybe<StartSiteKey>;
  /** An open shift for the driver, in place of a new one. */
  openShift?: PlannedShift;
  createLineupJobScheduleShift: CreateLineupShift;
}

/** The new or open shift of one moved driver. Each of its three saves is made once, however often the move is tried. */
export class MovedDriverShiftForm extends Owner {
  @tracked accessor startAt: Date;
  @tracked accessor startSite: Maybe<StartSiteKey>;
  @tracked accessor jobScheduleShift: PlannedShift | undefined;
  /** Of the shift that the driver leaves, when one is wanted. */
  @tracked accessor preApproval: Maybe<TimeCardPreApproval>;
  @tracked accessor errors: readonly ErrorObject[] = [];
  /** The shift that the driver works or is booked for now. */
  @tracked accessor leftShift: RecordOf<'tender-job-schedule-shift'> | undefined;
  @tracked accessor isCancellingLeftShift = false;

  readonly driverOption: MovableDriverOption;

  private readonly store = this.use(Store);
  private isOnLineup = false;
  private hasOwnStart = false;

  constructor(
    app: App,
    private readonly options: Options,
  ) {
    super(app);
    this.driverOption = options.driverOption;
    this.startAt = options.startAt;
    this.startSite = options.startSite;
    this.jobScheduleShift = options.openShift;
  }

  get endAt(): Date {
    return addHours(this.startAt, USUAL_SHIFT_HOURS);
  }

  /** The old shift's card ends where the new shift begins. */
  readonly setStartAt = (startAt: Date): void => {
    this.hasOwnStart = true;
    this.startAt = startAt;
    if (this.preApproval) this.preApproval.explicitEndAt = startAt;
  };

  get isLoading(): boolean {
    return this.loadLeftShiftTask.isRunning || this.setPreApprovalTask.isRunning;
  }

  /** A driver who is booked for a later shift would have two that day. */
  get canCancelLeftShift(): boolean {
    const { startAt, canBeCancelled } = this.leftShift ?? {};

    return !!canBeCancelled && !!startAt && startAt > this.use(Clock).now();
  }

  readonly setCancellingLeftShift = (isCancelling: boolean): void => {
    this.isCancellingLeftShift = isCancelling;
    if (isCancelling) this.setPreApprovalTask.start(false);
  };

  /** Nobody can move on before the shift that they come from has begun. */
  readonly loadLeftShiftTask = task(this, function* (): Flow {
    yield* this.keepingErrors(function* () {
      this.leftShift = yield* this.findLeftShift();
      const { startAt } = this.leftShift;

      if (!this.hasOwnStart && !this.jobScheduleShift && startAt && startAt > this.startAt)
        this.startAt = startAt;
    });
  });

  readonly setPreApprovalTask = task(this, { policy: 'restartable' }, function* (isWanted: boolean): Flow {
    this.discard();
    if (!isWanted) return;

    yield* this.keepingErrors(function* () {
      const shift = yield* loadShiftForForms(this.store, this.leftShiftId);
      this.preApproval = yield* shift.getTimeCardPreApprovalTask.perform();
      if (this.preApproval?.isNew) yield* setTimeCardPreApprovalDefaults(this.preApproval);
      if (this.preApproval) this.preApproval.explicitEndAt = this.startAt;
    });
  });

  /** Answers the shift if this run created it. */
  readonly saveTask = task(this, function* ({ suppressAutomatedShiftFeedback }: MoveSettings): Flow<
    PlannedShift[]
  > {
    const hadShift = Boolean(this.jobScheduleShift);
    this.errors = [];

    yield* this.keepingErrors(function* () {
      const left = yield* this.findLeftShift();
      const { openShift } = this.options;

      if (openShift) yield* saveValues(openShift, { suppressAutomatedShiftFeedback });
      this.jobScheduleShift ??= yield* saveValues(this.store.create('job-schedule-shift'), {
        jobId: this.options.jobId,
        startAt: this.startAt,
        endAt: this.endAt,
        trailerClassificationId: left.trailer?.trailerClassificationId,
        suppressAutomatedShiftFeedback,
        ...startSiteValues(this.startSite),
      });

      if (this.preApproval?.hasDirtyAttributesOrRelationships) yield* this.preApproval.saveTask.perform();
    });

    return hadShift ? [] : compact([this.jobScheduleShift]);
  });

  readonly saveLineupJobScheduleShiftTask = task(this, function* ({ isReadyToDispatch }: MoveSettings): Flow {
    const shift = this.jobScheduleShift;
    if (!shift) return;

    yield* this.keepingErrors(function* () {
      if (this.isOnLineup) return;
      const left = yield* this.findLeftShift();

      yield* finish(
        this.options.createLineupJobScheduleShift({
          jobScheduleShiftId: shift.id,
          trailerClassificationId: shift.trailerClassificationId,
          truckerId: left.acceptedTruckerId,
          driverId: left.sellerOperationsContactId,
          isReadyToDispatch,
        }),
      );
      this.isOnLineup = true;
    });

    if (this.isOnLineup && this.isCancellingLeftShift)
      yield* this.keepingErrors(() => this.cancelLeftShift());
  });

  /** Drops a pre-approval that was not saved, unless it is about to be. */
  discard(): void {
    if (this.saveTask.isRunning) return;

    if (this.preApproval?.hasDirtyAttributesOrRelationships) this.preApproval.rollback();
    this.preApproval = null;
  }

  private get leftShiftId(): string {
    return String(this.driverOption.tender_job_schedule_shift_id);
  }

  /** Last, so that a refusal leaves the driver with two shifts rather than with none. */
  private *cancelLeftShift(): Flow {
    const left = yield* this.findLeftShift();
    if (left.cancelledAt) return;

    yield* saveValues(
      this.store.create('tender-job-schedule-shift-cancellation', { tenderJobScheduleShift: left }),
    );
  }

  private findLeftShift() {
    return this.store.find('tender-job-schedule-shift', this.leftShiftId, {
      reload: true,
      include:
        'accepted-trucker,seller-operations-contact,trailer,time-cards,job-schedule-shift.job.job-production-plan',
    });
  }

  private *keepingErrors(work: (this: MovedDriverShiftForm) => Flow): Flow {
    try {
      yield* work.call(this);
    } catch (failure) {
      this.errors = [...this.errors, ...errorObjectsOf(failure)];
    }
  }
}
