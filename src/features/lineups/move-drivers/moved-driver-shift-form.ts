import { type ErrorObject, errorObjectsOf, refusal } from '@core/errors/server-error';
import { tracked } from '@core/reactive/tracked';
import type { App } from '@core/services/app';
import { Owner } from '@core/services/owner';
import type { RecordOf } from '@core/store/record-types';
import type { Flow, Run } from '@core/tasks/run';
import { spawn } from '@core/tasks/spawn';
import { task } from '@core/tasks/task';
import { Store } from '@data/store/store';
import { expectNoNewWork } from '@features/shifts/assigning/engagements';
import { cancelOffer } from '@features/shifts/cancelling/shift-canceller';
import type { StartSiteKey } from '@features/shifts/editing/start-site-key';
import type { Shift } from '@features/shifts/frame/shift';
import { loadShiftForForms } from '@features/time-cards/pre-approval/load-shift-for-forms';
import { setTimeCardPreApprovalDefaults } from '@features/time-cards/pre-approval/pre-approval-defaults';
import { PRE_APPROVE_RIGHT } from '@features/time-cards/pre-approval/pre-approval-rights';
import { checkMaterials } from '@features/time-cards/pre-approval/quantity-material';
import { addHours } from '@lib/dates/instant';
import type { Maybe } from '@lib/values/presence';
import { Clock } from '@platform/clock/clock';
import { USUAL_SHIFT_HOURS } from '@records/shifts/implied-times';
import type { TimeCardPreApproval } from '@records/time-cards/time-card-pre-approval';
import type { MovableDriverOption } from './movable-drivers';
import { loadOtherWork, type OtherWork } from './other-work';
import { startOfMove } from './start-of-move';

type PlannedShift = RecordOf<'job-schedule-shift'>;

interface Options {
  driverOption: MovableDriverOption;
  startAt: Date;
  startSite: Maybe<StartSiteKey>;
  /** An existing open shift that the driver gets. Without it, the driver gets a new one. */
  jobScheduleShift: PlannedShift | undefined;
}

/** The move of one driver: the shift that the driver gets, and what happens to the one that the driver leaves. */
export class MovedDriverShiftForm extends Owner {
  @tracked accessor startAt: Date;
  @tracked accessor startSite: Maybe<StartSiteKey>;
  @tracked accessor jobScheduleShift: PlannedShift | undefined;
  /** The pre-approval of the shift that the driver leaves, if the user wants one. */
  @tracked accessor preApproval: Maybe<TimeCardPreApproval>;
  @tracked accessor errors: readonly ErrorObject[] = [];
  /** The shift that the driver works or is booked for now. */
  @tracked accessor leftShift: Shift | undefined;
  /** The driver's other shifts and absences at the time of the move. Undefined until they are loaded. */
  @tracked accessor otherWork: OtherWork | undefined;
  @tracked accessor isCancellingLeftShift = false;

  readonly driverOption: MovableDriverOption;
  isSaving = false;
  isOnLineup = false;

  private readonly store = this.use(Store);
  private readonly workStartAt: Date;
  private hasOwnStart = false;
  private driverId: Maybe<string>;

  constructor(app: App, { driverOption, startAt, startSite, jobScheduleShift }: Options) {
    super(app);
    this.driverOption = driverOption;
    this.startAt = this.workStartAt = startAt;
    this.startSite = startSite;
    this.jobScheduleShift = jobScheduleShift;
  }

  get endAt(): Date {
    return addHours(this.startAt, USUAL_SHIFT_HOURS);
  }

  /** Sets when the new shift begins. The time card of the old shift ends at that time. */
  readonly setStartAt = (startAt: Date): void => {
    this.hasOwnStart = true;
    this.startAt = startAt;
    if (this.preApproval) this.preApproval.explicitEndAt = startAt;
  };

  get isLoading(): boolean {
    return this.loadLeftShiftTask.isRunning || this.setPreApprovalTask.isRunning;
  }

  /** A shift that has not begun can be cancelled. Otherwise the driver would have two shifts that day. */
  get canCancelLeftShift(): boolean {
    const { startAt, canBeCancelled } = this.leftShift ?? {};

    return !!canBeCancelled && !!startAt && startAt > this.use(Clock).now();
  }

  readonly setCancellingLeftShift = (isCancelling: boolean): void => {
    this.isCancellingLeftShift = isCancelling;
    this.proposeStart();
    if (isCancelling) this.setPreApprovalTask.start(false);
  };

  /** The driver starts with the work. If they keep a shift that begins later, they start no earlier than that shift. */
  private proposeStart(): void {
    if (this.hasOwnStart || this.jobScheduleShift) return;

    const keptStartAt = this.isCancellingLeftShift ? null : this.leftShift?.startAt;
    this.startAt = keptStartAt && keptStartAt > this.workStartAt ? keptStartAt : this.workStartAt;
  }

  /** Loads the shift that the driver leaves. */
  readonly loadLeftShiftTask = task(this, function* (): Flow {
    yield* this.keepingErrors(function* () {
      this.leftShift = yield* this.findLeftShift();
      this.proposeStart();
      this.otherWork = yield* this.findOtherWork(this.leftShift);
    });
  });

  readonly setPreApprovalTask = task(this, { policy: 'restartable' }, function* (isWanted: boolean): Flow {
    this.discard();
    if (!isWanted) return;

    yield* this.keepingErrors(function* () {
      const shift = yield* loadShiftForForms(this.store, this.leftShiftId);
      this.preApproval = yield* shift.getTimeCardPreApprovalTask.perform();
      if (this.preApproval?.isNew) yield* setTimeCardPreApprovalDefaults(this.preApproval);
      // An existing shift keeps its start. If it should have begun this morning, the driver still works on the old shift until now.
      const keepsStart = this.jobScheduleShift && !this.hasOwnStart;
      const leavesAt = keepsStart ? startOfMove(this, this.use(Clock).now()) : this.startAt;
      if (this.preApproval) this.preApproval.explicitEndAt = leavesAt;
    });
  });

  beginSave(): void {
    this.isSaving = true;
    this.errors = [];
  }

  /** Carries out one step of the move. If it fails, the form keeps the error, and the other drivers still move. */
  attempt(step: () => Flow): Run<void> {
    return spawn(this, () => this.keepingErrors(step));
  }

  /** Checks the pre-approval's materials. Call this before the move saves anything. */
  expectMaterials(): void {
    const verdict = !this.preApproval?.isNew || checkMaterials(this.preApproval);
    if (verdict !== true) throw refusal(verdict);
  }

  *savePreApproval(): Flow {
    if (this.preApproval?.hasDirtyAttributesOrRelationships) yield* this.preApproval.saveTask.perform();
  }

  /** Drops a pre-approval that was not saved, except while the move is being saved. */
  discard(): void {
    if (this.isSaving) return;

    if (this.preApproval?.hasDirtyAttributesOrRelationships) this.preApproval.rollback();
    this.preApproval = null;
  }

  *expectNoNewWork(left: Shift): Flow {
    const known = this.otherWork;
    this.otherWork = yield* this.findOtherWork(left);
    expectNoNewWork(this.otherWork, known);
  }

  private findOtherWork(left: Shift): Flow<OtherWork> {
    const { startAt, endAt, jobScheduleShift } = this;

    return loadOtherWork(this, {
      truckerId: left.tender?.sellerId,
      driverId: left.sellerOperationsContactId,
      startAt,
      endAt,
      leftId: left.id,
      shiftId: jobScheduleShift?.id,
    });
  }

  private get leftShiftId(): string {
    return String(this.driverOption.tender_job_schedule_shift_id);
  }

  *cancelLeftShift(): Flow {
    const left = yield* this.findLeftShift();
    if (!left.cancelledAt) yield* cancelOffer(left);
  }

  /**
   * Loads the shift that the driver leaves. Fails if a colleague has given it to another driver, because the move would then
   * affect the wrong one. If its job was called off meanwhile, it has no accepted trucker any more, but still its tender.
   */
  *findLeftShift(): Flow<Shift> {
    const left = yield* this.store.find('tender-job-schedule-shift', this.leftShiftId, {
      reload: true,
      meta: { tender_job_schedule_shift: PRE_APPROVE_RIGHT },
      include:
        'tender.seller,seller-operations-contact,trailer,time-cards,job-schedule-shift.job.job-production-plan',
    });

    this.driverId ??= left.sellerOperationsContactId;
    if (!left.cancelledAt && left.sellerOperationsContactId !== this.driverId)
      throw refusal('Somebody else has changed the driver of the shift to be left.');

    return left;
  }

  private *keepingErrors(work: (this: this) => Flow): Flow {
    try {
      yield* work.call(this);
    } catch (failure) {
      this.errors = [...this.errors, ...errorObjectsOf(failure)];
    }
  }
}
