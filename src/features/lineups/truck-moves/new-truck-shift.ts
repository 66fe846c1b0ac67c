import { tracked } from '@core/reactive/tracked';
import type { RecordOf } from '@core/store/record-types';
import { computedTask } from '@core/tasks/computed-task';
import type { Flow } from '@core/tasks/run';
import { validates } from '@core/validation/validates';
import { type Validations, validations } from '@core/validation/validations';
import { ViewState } from '@core/views/view-state';
import { expectOpen } from '@data/persistence/expect-open';
import { saveValues } from '@data/persistence/save-values';
import { Store } from '@data/store/store';
import { dispatchNewShifts } from '@features/lineups/dispatching/dispatch-as-shown';
import { loadOtherWork, type OtherWork } from '@features/lineups/move-drivers/other-work';
import { startOfMoveTo } from '@features/lineups/move-drivers/start-of-move';
import { dropNewShift, lineUp } from '@features/plans/lineups/line-up';
import type { SummaryPlan } from '@features/plans/summary/records/summary-plan';
import { AsyncDriverAssigner } from '@features/shifts/assigning/async-driver-assigner';
import { expectNoNewWork } from '@features/shifts/assigning/engagements';
import { startSiteKey, startSiteValues } from '@features/shifts/editing/start-site-key';
import { addHours } from '@lib/dates/instant';
import { isBlank, type Maybe } from '@lib/values/presence';
import { Clock } from '@platform/clock/clock';
import {
  DEFAULT_TRAILER_CLASSIFICATION_EQUIVALENT_TYPE,
  type TrailerClassificationEquivalentType,
} from '@records/lineups/lineup-job-schedule-shift';
import { isCalledOff } from '@records/plans/status/is-called-off';
import { APPROVED_STATUSES } from '@records/plans/status/plan-statuses';
import { USUAL_SHIFT_HOURS } from '@records/shifts/implied-times';
import { TruckChoice } from './truck-choice';

interface Props {
  /** The plan that the truck moves to. */
  plan: SummaryPlan;
}

/**
 * A new shift for a truck that moves to a plan. If the shift is ready, it is dispatched at once, and its driver is assigned after the
 * trucker has accepted. Otherwise it waits on the lineup with its driver.
 */
export class NewTruckShift extends ViewState<Props> {
  readonly truck = new TruckChoice(this.app, {});

  @tracked accessor explicitNewShiftStartAt: Date = startOfMoveTo(this.props.plan, this.use(Clock).now());
  @tracked accessor newShiftDispatchInstructions: Maybe<string>;
  @tracked accessor newShiftSuppressAutomatedShiftFeedback = false;
  @tracked accessor expectedMaterialTransactionTons: Maybe<number>;
  @tracked accessor expectedMaterialTransactionCount: Maybe<number>;
  @tracked accessor isAcceptingTender = false;
  @tracked accessor isReadyToDispatch = this.isApproved;

  @tracked accessor newShiftTrailerClassificationEquiValentType: TrailerClassificationEquivalentType =
    DEFAULT_TRAILER_CLASSIFICATION_EQUIVALENT_TYPE;

  hasGoneOut = false;

  /** Set once the shift is saved. A second try changes this shift, and makes no other. */
  private shift: RecordOf<'job-schedule-shift'> | undefined;

  readonly validations: Validations = validations(this, () => ({
    truck: validates.belongsTo(),
    explicitNewShiftStartAt: validates.presence(),
    expectedMaterialTransactionTons: validates.number({ integer: true, gte: 0, allowBlank: true }),
    expectedMaterialTransactionCount: validates.number({ integer: true, gte: 0, allowBlank: true }),
  }));

  get isApproved(): boolean {
    return APPROVED_STATUSES.has(this.props.plan.status);
  }

  readonly otherWork = computedTask(
    this,
    () => [this.truck.selectedDriverId, this.truck.selectedTruckerId, this.explicitNewShiftStartAt] as const,
    function* ([driverId, truckerId, startAt]): Flow<OtherWork | undefined> {
      // The user may have cleared the start.
      if (isBlank(startAt)) return undefined;

      return yield* loadOtherWork(this, {
        truckerId,
        driverId,
        startAt,
        endAt: addHours(startAt, USUAL_SHIFT_HOURS),
        shiftId: this.shift?.id,
      });
    },
  );

  /** Gives the truck an even share of the plan's tons. */
  readonly setTonsFromDefault = (): void => {
    const { quantityViaMaterialTypes, liveShifts } = this.props.plan;
    this.expectedMaterialTransactionTons = Math.round(
      quantityViaMaterialTypes / Math.max(liveShifts.length, 1),
    );
  };

  readonly setCountFromDefault = (): void => {
    const { tonsPerCycle } = this.props.plan;
    if (this.expectedMaterialTransactionTons === null || this.expectedMaterialTransactionTons === undefined)
      this.setTonsFromDefault();
    if (tonsPerCycle)
      this.expectedMaterialTransactionCount = Math.ceil(
        (this.expectedMaterialTransactionTons ?? 0) / tonsPerCycle,
      );
  };

  /** If the shift cannot be sent out, the next try changes it, so that it gets a newly chosen truck. */
  *save(): Flow {
    try {
      yield* this.moveTruck();
    } catch (failure) {
      const { shift } = this;
      if (shift && !shift.lineupJobScheduleShift && (yield* dropNewShift(shift))) this.shift = undefined;
      throw failure;
    }
  }

  private *moveTruck(): Flow {
    const { plan } = this.props;
    const {
      selectedTruckerId: truckerId,
      selectedDriverId: driverId,
      selectedTrailerId: trailerId,
    } = this.truck;
    const trailerClassificationId =
      this.truck.selectedTrailerClassificationId ??
      this.truck.trailerOptions.find(({ id }) => id === trailerId)?.trailerClassificationId ??
      plan.trailerClassificationIds[0];
    const store = this.use(Store);
    yield* expectOpen('plan', [plan], (each) => !isCalledOff(each));
    if (!this.shift) yield* this.expectNoNewWork();
    this.shift = yield* saveValues(this.shift ?? store.create('job-schedule-shift'), {
      jobId: plan.zombieJobId,
      startAt: this.explicitNewShiftStartAt,
      endAt: addHours(this.explicitNewShiftStartAt, USUAL_SHIFT_HOURS),
      trailerClassificationId,
      dispatchInstructions: this.newShiftDispatchInstructions,
      suppressAutomatedShiftFeedback: this.newShiftSuppressAutomatedShiftFeedback,
      expectedMaterialTransactionTons: this.expectedMaterialTransactionTons,
      expectedMaterialTransactionCount: this.expectedMaterialTransactionCount,
      ...startSiteValues(startSiteKey(plan.startSite)),
    });

    const { id, lineupId } = yield* lineUp(this.shift, yield* store.find('job-production-plan', plan.id), {
      truckerId,
      trailerClassificationId,
      trailerClassificationEquivalentType: this.newShiftTrailerClassificationEquiValentType,
      driverId,
      isReadyToDispatch: this.isReadyToDispatch,
    });
    if (!this.isReadyToDispatch) return;

    this.hasGoneOut = yield* dispatchNewShifts(this, lineupId ?? '', [id], {
      autoAcceptTruckerTenders: false,
    });
    if (!this.hasGoneOut) return;

    if (driverId || trailerId || this.isAcceptingTender)
      this.use(AsyncDriverAssigner).addShiftAssignment({
        jobScheduleShiftId: this.shift.id,
        truckerId,
        driverId,
        trailerId,
        autoAcceptTender: this.isAcceptingTender,
      });
  }

  private *expectNoNewWork(): Flow {
    const { value: known } = this.otherWork.current;
    if (!known) return;

    this.otherWork.retry();
    expectNoNewWork(yield* this.otherWork.wait(), known);
  }
}
