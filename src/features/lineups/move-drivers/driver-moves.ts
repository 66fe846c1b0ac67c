import { refusal } from '@core/errors/server-error';
import { tracked } from '@core/reactive/tracked';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { all, sleep } from '@core/tasks/waits';
import { ViewState } from '@core/views/view-state';
import { expectOpen } from '@data/persistence/expect-open';
import { saveValues } from '@data/persistence/save-values';
import { tellIfLeft } from '@data/persistence/tell-if-left';
import { toTheEnd } from '@data/persistence/to-the-end';
import { Store } from '@data/store/store';
import { dispatchNewShifts } from '@features/lineups/dispatching/dispatch-as-shown';
import { dropNewShift, lineUp } from '@features/plans/lineups/line-up';
import { type StartSiteKey, startSiteKey, startSiteValues } from '@features/shifts/editing/start-site-key';
import { without } from '@lib/lists/membership';
import { countOf } from '@lib/text/pluralize';
import { containsText } from '@lib/text/search';
import { compact, type Maybe } from '@lib/values/presence';
import { Clock } from '@platform/clock/clock';
import type { ViewShift } from '@records/lineup-view/shift';
import { isCalledOff } from '@records/plans/status/is-called-off';
import { APPROVED_STATUSES } from '@records/plans/status/plan-statuses';
import { standingOffer } from '@records/shifts/offer-to-trucker';
import { warningOfUnpaidWork } from '@records/shifts/unpaid-work';
import { Confirm } from '@ui/overlays/confirm';
import type { MovableDriverOption } from './movable-drivers';
import { MovedDriverShiftForm } from './moved-driver-shift-form';
import { startOfMoveTo } from './start-of-move';

const CLOSING_PAUSE = 500;

const DISPATCH = {
  autoOfferCustomerTenders: true,
  autoOfferTruckerTenders: true,
  autoAcceptTruckerTenders: false,
};

/** A shift that no trucker has accepted yet. */
export interface OpenShift {
  jobScheduleShift: RecordOf<'job-schedule-shift'>;
  /** Reads the shift again. Returns an empty list if somebody else has changed it. */
  readUnchanged: () => Flow<ViewShift[]>;
}

interface LineupValues {
  truckerId: Maybe<string>;
  driverId: Maybe<string>;
  isReadyToDispatch: boolean;
}

export interface DriverMovesProps {
  /** The plan to which the drivers move. */
  jobProductionPlan: RecordOf<'job-production-plan'>;
  movableDriverOptions: readonly MovableDriverOption[];
  /** When the new shifts begin, unless the dispatcher picks another time. By default, they begin with the plan's work. */
  startAt?: Maybe<Date>;
  /** Where the new shifts begin, if not at the plan's start site. */
  startSite?: Maybe<StartSiteKey>;
  /** An existing shift for one driver. Without it, each driver gets a new shift. */
  openShift?: OpenShift;
  /** Whether all drivers are picked at first. */
  startsPicked?: boolean;
  /** Whether to send the new shifts out at once. */
  isDispatching?: boolean;
  /** Called when a driver has a new shift, even if that cannot be sent out or another driver's move is refused. */
  afterEachMove?: (driverId: Maybe<string>) => void;
  /** Called when every picked driver has been moved. `hasGoneOut` is false if the new shifts still wait on their lineup. */
  onComplete: (hasGoneOut: boolean) => void;
}

/** Picks drivers who are at work elsewhere, and moves them to a plan. */
export class DriverMoves extends ViewState<DriverMovesProps> {
  @tracked accessor driverSearchQuery = '';
  /** A form for each picked driver, in the order in which they were picked. */
  @tracked accessor jssForms: readonly MovedDriverShiftForm[] = [];
  @tracked accessor isReadyToDispatch = this.isApproved;
  @tracked accessor suppressAutomatedShiftFeedback = true;

  private readonly store = this.use(Store);
  /** The new shifts that still have to be sent out, by lineup id. */
  private readonly unsentIds = new Map<string, string[]>();
  private hasGoneOut = false;

  get isApproved(): boolean {
    return APPROVED_STATUSES.has(this.props.jobProductionPlan.status);
  }

  override setUp(): void {
    if (this.props.startsPicked)
      this.props.movableDriverOptions.forEach((option) => this.toggleDriver(option));
    this.onDestroy(() => this.jssForms.forEach((form) => form.discard()));
  }

  get filteredMovableDrivers(): MovableDriverOption[] {
    const query = this.driverSearchQuery;

    return this.props.movableDriverOptions.filter(
      (option) =>
        !query ||
        [option.driver_name, option.trailer_number, option.tractor_number].some((text) =>
          containsText(text, query),
        ),
    );
  }

  formOf({ tender_job_schedule_shift_id: id }: MovableDriverOption): MovedDriverShiftForm | undefined {
    return this.jssForms.find(
      ({ driverOption }) => String(driverOption.tender_job_schedule_shift_id) === String(id),
    );
  }

  /** Picks a driver, or removes the pick. A plan without a job cannot get new shifts, so nobody can be picked for it. */
  toggleDriver(driverOption: MovableDriverOption): void {
    const { jobProductionPlan: plan, startAt, startSite, openShift } = this.props;
    const picked = this.formOf(driverOption);

    if (picked) {
      picked.discard();
      this.jssForms = without(this.jssForms, picked);
    } else if (plan.zombieJobId) {
      const form = new MovedDriverShiftForm(this.app, {
        driverOption,
        jobScheduleShift: openShift?.jobScheduleShift,
        startAt: startAt ?? startOfMoveTo(plan, this.use(Clock).now()),
        startSite: startSite ?? startSiteKey(openShift?.jobScheduleShift.startSite ?? plan.startSite),
      });
      form.loadLeftShiftTask.start();
      if (openShift) this.jssForms.forEach((other) => other.discard());
      this.jssForms = openShift ? [form] : [...this.jssForms, form];
    }
  }

  /** A driver whose move is refused stays picked, with the reason. */
  readonly moveDriversTask = task(this, { policy: 'drop', captureErrors: true }, function* (): Flow {
    const forms = this.jssForms;
    if (!(yield* this.mayCancelLeftShifts(forms))) return;

    yield* toTheEnd(this, () => this.save(forms));

    this.jssForms = this.jssForms.filter((form) => !forms.includes(form) || form.errors.length > 0);
    if (this.jssForms.length > 0) return;

    yield* sleep(CLOSING_PAUSE);
    this.props.onComplete(this.hasGoneOut);
  });

  /** Asks before the move cancels a shift whose driver has checked in already, because those hours would not be paid. */
  private *mayCancelLeftShifts(forms: readonly MovedDriverShiftForm[]): Flow<boolean> {
    const leaving = forms.filter(({ isCancellingLeftShift }) => isCancellingLeftShift);
    const shiftIds = compact(leaving.map(({ leftShift }) => leftShift?.jobScheduleShiftId));
    const warning = yield* warningOfUnpaidWork(this, shiftIds);
    if (!warning) return true;

    return yield* this.use(Confirm).ask({
      title: `Cancel ${countOf(shiftIds.length, 'shift')}?`,
      message: warning,
      confirmLabel: 'Cancel and Move',
      cancelLabel: 'Not Yet',
      isDestructive: true,
    });
  }

  /**
   * Carries out the steps of a move in their order. Another try only does the missing steps. If the user leaves, the save goes
   * on, because a new shift could otherwise stay without its driver.
   */
  private *save(forms: readonly MovedDriverShiftForm[]): Flow {
    for (const form of forms) form.beginSave();

    try {
      // A dispatch leaves out plans that were called off, so the drivers would have neither the old work nor the new.
      yield* expectOpen('plan', [this.props.jobProductionPlan], (plan) => !isCalledOff(plan));
      yield* all(forms.map((form) => form.attempt(() => this.saveShift(form))));
      const moving = forms.filter(({ errors }) => errors.length === 0);
      yield* all(moving.map((form) => form.attempt(() => this.lineUp(form))));
      // A pre-approval ends the old shift, so the driver must have the new one first.
      const placed = moving.filter(({ isOnLineup }) => isOnLineup);
      yield* all(placed.map((form) => form.attempt(() => form.savePreApproval())));
      if (!this.props.openShift) for (const form of forms) yield* this.dropUnplaced(form);
      if (this.props.isDispatching) yield* this.dispatch();
    } finally {
      for (const form of forms) {
        form.isSaving = false;
        if (this.isDestroyed) form.discard();
      }
    }

    for (const { driverOption, errors } of forms)
      tellIfLeft(this, driverOption.driver_name ?? 'No driver', errors);
  }

  private *saveShift(form: MovedDriverShiftForm): Flow {
    form.expectMaterials();
    const left = yield* form.findLeftShift();
    if (!form.isOnLineup) yield* form.expectNoNewWork(left);

    form.jobScheduleShift ??= yield* saveValues(this.store.create('job-schedule-shift'), {
      jobId: this.props.jobProductionPlan.zombieJobId,
      startAt: form.startAt,
      endAt: form.endAt,
      trailerClassificationId: left.trailer?.trailerClassificationId,
      suppressAutomatedShiftFeedback: this.suppressAutomatedShiftFeedback,
      ...startSiteValues(form.startSite),
    });
  }

  /** The driver leaves the old shift last, so that a refusal leaves them with two shifts rather than with none. */
  private *lineUp(form: MovedDriverShiftForm): Flow {
    const { jobScheduleShift: shift } = form;
    if (!shift) return;

    if (!form.isOnLineup) {
      const left = yield* form.findLeftShift();
      const values = {
        truckerId: left.tender?.sellerId,
        driverId: left.sellerOperationsContactId,
        isReadyToDispatch: this.isReadyToDispatch,
      };
      const { openShift } = this.props;

      yield* openShift ? this.lineUpOpen(openShift, values) : this.lineUpNew(shift, values);
      form.isOnLineup = true;
    }

    if (form.isCancellingLeftShift) yield* form.cancelLeftShift();
  }

  private *dropUnplaced(form: MovedDriverShiftForm): Flow {
    const { jobScheduleShift: shift } = form;
    if (shift && !form.isOnLineup && (yield* dropNewShift(shift))) form.jobScheduleShift = undefined;
  }

  private *lineUpNew(shift: RecordOf<'job-schedule-shift'>, values: LineupValues): Flow {
    const { id, lineupId } = yield* lineUp(shift, this.props.jobProductionPlan, values);

    if (values.isReadyToDispatch && lineupId)
      this.unsentIds.set(lineupId, [...(this.unsentIds.get(lineupId) ?? []), id]);
    this.props.afterEachMove?.(values.driverId);
  }

  /** Fails if the driver cannot have the open shift, because the driver must then keep the old one. */
  private *lineUpOpen({ jobScheduleShift, readUnchanged }: OpenShift, values: LineupValues): Flow {
    const [unchanged] = yield* readUnchanged();
    if (!unchanged) throw refusal('Somebody else has changed this shift.');

    // If that trucker accepted, the driver would have neither the old shift nor this one.
    const offer = standingOffer(unchanged.tenderJobScheduleShifts);
    if (offer && offer.sellerId !== values.truckerId)
      throw refusal(
        `${offer.seller?.companyName ?? 'Another trucker'} has the offer of this shift. Cancel that tender first.`,
      );

    yield* saveValues(jobScheduleShift, {
      suppressAutomatedShiftFeedback: this.suppressAutomatedShiftFeedback,
    });
    yield* lineUp(unchanged, this.props.jobProductionPlan, values, { include: 'driver,trucker' });
  }

  private *dispatch(): Flow {
    for (const [lineupId, ids] of this.unsentIds) {
      if (yield* dispatchNewShifts(this, lineupId, ids, DISPATCH)) this.hasGoneOut = true;
      this.unsentIds.delete(lineupId);
    }
  }
}
