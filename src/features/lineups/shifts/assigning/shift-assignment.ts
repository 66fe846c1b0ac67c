import { tracked } from '@core/reactive/tracked';
import type { RecordOf } from '@core/store/record-types';
import { computedTask } from '@core/tasks/computed-task';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { all, waitUntil } from '@core/tasks/waits';
import { ViewState } from '@core/views/view-state';
import { QueryAll } from '@data/loading/query-all';
import type { Seen } from '@data/persistence/recheck';
import { trySave } from '@data/persistence/try-save';
import { Store } from '@data/store/store';
import { LineupTruckerAssignmentStats } from '@features/lineups/truckers/lineup-trucker-assignment-stats';
import { LineupTruckers } from '@features/lineups/truckers/lineup-truckers';
import { isBrokeredByDefault } from '@features/plans/lineups/customer-lineup-is-brokered';
import { lineupValues, type LineupShift } from '@features/plans/lineups/line-up';
import { canWork } from '@lib/hauling/who-can-work';
import { uniq } from '@lib/lists/uniq';
import type { Maybe } from '@lib/values/presence';
import type { ViewLineup } from '@records/lineup-view/lineup';
import type { ViewPlan } from '@records/lineup-view/plan';
import type { ViewShift } from '@records/lineup-view/shift';
import { rememberShifts } from '@records/lineup-view/shown-assignments';
import { DEFAULT_TRAILER_CLASSIFICATION_EQUIVALENT_TYPE } from '@records/lineups/lineup-job-schedule-shift';
import { Changes } from '@ui/forms/changes';
import type { PlanShiftsPanelState } from '../plan-shifts-panel-state';

const INCLUDES = 'driver,trucker,lineup,lineup-dispatch-shift,job-schedule-shift,job-schedule-shift.job';

export interface ShiftAssignmentProps {
  panel: PlanShiftsPanelState;
  lineup: ViewLineup;
  shifts: readonly Seen<ViewShift>[];
  /** Whether the shifts go through the branch. If this has both values, the shifts differ. */
  brokeredSettings: readonly boolean[];
}

/** Returns the choices that a shift has before the user changes any. */
const choicesOf = (
  { lineupJobScheduleShift: linedUp, trailerClassificationId }: Seen<ViewShift>,
  plan: ViewPlan,
) => ({
  trailerClassificationId: linedUp?.trailerClassificationId ?? trailerClassificationId ?? null,
  // A shift without a trucker is never ready, so its value says nothing. The plan's approval decides instead.
  isReadyToDispatch: linedUp?.truckerId ? linedUp.isReadyToDispatch : plan.isApproved,
  trailerClassificationEquivalentType:
    linedUp?.trailerClassificationEquivalentType ?? DEFAULT_TRAILER_CLASSIFICATION_EQUIVALENT_TYPE,
  excludeFromLineupScenarios: linedUp?.excludeFromLineupScenarios ?? false,
});

type ShiftChoices = ReturnType<typeof choicesOf>;

/** Returns the value that all shifts have, or undefined if they differ. */
function sharedValue<Value>(values: readonly Value[]): Value | undefined {
  const [value, ...others] = uniq(values);
  return others.length === 0 ? value : undefined;
}

const defaultTruckerIdOf = ({ defaultTrucker, defaultTruckerId }: ViewPlan) =>
  defaultTrucker && !canWork(defaultTrucker) ? null : defaultTruckerId;

/**
 * The choices of the dialog "Assign", for one shift or for many. A choice is undefined while the shifts differ in it. Each shift then
 * keeps its own, unless the user makes one choice for all.
 */
export class ShiftAssignment extends ViewState<ShiftAssignmentProps> {
  private readonly readUnchanged = rememberShifts(this, this.props.shifts);

  /** The truckers with whom the shifts are lined up. */
  private readonly truckerIds = uniq(
    this.props.shifts.map(({ lineupJobScheduleShift: linedUp }) => linedUp?.truckerId ?? null),
  );

  /** Whether one of the shifts is lined up with a trucker whose offer has ended, for example because the trucker has refused. */
  private readonly hasFormerTrucker = this.props.shifts.some((shift) => shift.isLinedUpAsBefore);

  /** Whether each shift keeps its own trucker, unless the user chooses one for all. */
  readonly keepsEachTrucker =
    this.truckerIds.length > 1 || (this.props.shifts.length > 1 && this.hasFormerTrucker);

  /** A trucker who has refused the shift is not proposed again. */
  @tracked accessor truckerId: Maybe<string> =
    this.keepsEachTrucker || this.hasFormerTrucker
      ? null
      : (this.truckerIds[0] ?? defaultTruckerIdOf(this.props.panel.plan));

  private readonly sharedIsBrokered = sharedValue(this.props.brokeredSettings);
  @tracked accessor isBrokered = this.sharedIsBrokered;
  /** The value of `isBrokered` that the dialog has proposed last. */
  @tracked private accessor proposedIsBrokered = this.sharedIsBrokered;

  @tracked accessor isReadyToDispatch = this.shared('isReadyToDispatch');
  @tracked accessor excludeFromLineupScenarios = this.shared('excludeFromLineupScenarios');
  @tracked accessor trailerClassificationEquivalentType = this.shared('trailerClassificationEquivalentType');
  @tracked accessor trailerClassificationId = this.shared('trailerClassificationId');
  readonly areClassesMixed = this.trailerClassificationId === undefined;

  private readonly choices = Changes.of(this, [
    'isBrokered',
    'trailerClassificationId',
    'isReadyToDispatch',
    'trailerClassificationEquivalentType',
    'excludeFromLineupScenarios',
  ]);

  readonly truckers = computedTask(
    this,
    () => this.props.panel.props.branchId,
    function* (branchId) {
      return yield* this.use(LineupTruckers).fetchTruckersForBroker.perform(branchId);
    },
  );

  private readonly planClasses = computedTask(
    this,
    () => this.props.panel.plan.id,
    function* (planId): Flow<RecordOf<'job-production-plan-trailer-classification'>[]> {
      const type = 'job-production-plan-trailer-classification';
      const stored = this.use(Store)
        .peekAll(type)
        .filter(({ jobProductionPlanId }) => jobProductionPlanId === planId);
      if (stored.length > 0) return stored;

      return yield* this.use(QueryAll).perform(type, {
        filter: { 'job-production-plan': planId },
        include: 'trailer-classification',
      });
    },
  );

  /** The classes that the plan accepts in place of the chosen one. */
  readonly trailerEquivalencies = computedTask(
    this,
    () => this.trailerClassificationId,
    function* (chosenId): Flow<RecordOf<'trailer-classification'>[]> {
      const ids = ((yield* this.planClasses.wait()) ?? [])
        .filter(({ trailerClassificationId }) => trailerClassificationId === chosenId)
        .flatMap((entry) => entry.trailerClassificationEquivalentIds ?? []);

      return yield* all(ids.map((id) => this.use(Store).find('trailer-classification', String(id))));
    },
  );

  /** Selects a trucker, and proposes whether the branch or the customer hires that trucker. */
  readonly chooseTruckerTask = task(
    this,
    { policy: 'restartable' },
    function* (truckerId: string | null): Flow {
      this.truckerId = truckerId;
      if (!this.followsTrucker) return;

      const { customerId } = this.props.panel.plan;
      const isBrokered = truckerId
        ? yield* isBrokeredByDefault(this, customerId, truckerId)
        : this.sharedIsBrokered;
      // The user may have decided meanwhile.
      if (this.followsTrucker) this.isBrokered = this.proposedIsBrokered = isBrokered;
    },
  );

  /**
   * Whether `isBrokered` changes with the trucker. It does until the user decides otherwise, unless the customer hires the truckers of
   * all these shifts itself.
   */
  private get followsTrucker(): boolean {
    return this.sharedIsBrokered !== false && this.isBrokered === this.proposedIsBrokered;
  }

  /** If the branch does not hire the trucker, only the truckers that the customer hires itself are offered. */
  get offeredTruckers() {
    const { brokerTruckers = [], directTruckers = [] } = this.truckers.value ?? {};
    const offersAll = this.isBrokered || this.followsTrucker;
    const isDirect = (id: string) =>
      directTruckers.some(
        (link) => link.truckerId === id && link.customerId === this.props.lineup.customerId,
      );

    return brokerTruckers.filter(
      (trucker) => trucker.id === this.truckerId || (canWork(trucker) && (offersAll || isDirect(trucker.id))),
    );
  }

  /**
   * Lines up the shifts. If the server refuses one, or a colleague has changed it, a notice says so and the others are still
   * saved.
   */
  *save(): Flow<LineupShift[]> {
    const { panel, lineup } = this.props;
    yield* waitUntil(() => this.chooseTruckerTask.isIdle);
    const shifts = yield* this.readUnchanged();

    const places = new Map<LineupShift, object>();
    for (const shift of shifts)
      places.set(
        ...(yield* lineupValues(shift, panel.plan, { ...this.choicesFor(shift), lineupId: lineup.id })),
      );

    const isSaved = yield* trySave([...places.keys()], (linedUp) => places.get(linedUp) ?? {}, {
      include: INCLUDES,
    });

    // The user has chosen a trucker whose offer has ended, who may have refused by mistake. The shift then lacks only a new offer.
    const refused = shifts.filter(
      (shift) =>
        shift.needsNewOffer && shift.isLinedUpAsBefore && shift.lineupJobScheduleShift?.isReadyToDispatch,
    );
    if (isSaved && this.truckerId && refused.length > 0) panel.offerAgainTask.start(...refused);

    this.use(LineupTruckerAssignmentStats).fetchStatistics.start(lineup.id, { shouldReload: true });
    return [...places.keys()];
  }

  /**
   * Returns the user's changes. If the shift gets another trucker, this also returns what the dialog proposes then, for example that
   * the shift is ready.
   */
  private choicesFor(shift: ViewShift) {
    const { isBrokered } = this;
    const { edits } = this.choices;
    const formerId = shift.lineupJobScheduleShift?.truckerId;
    const truckerId = this.truckerId ?? (this.keepsEachTrucker ? formerId : null) ?? null;
    if (truckerId === formerId) return edits;

    return {
      ...choicesOf(shift, this.props.panel.plan),
      ...(isBrokered !== undefined && { isBrokered }),
      ...edits,
      truckerId,
    };
  }

  private shared<Name extends keyof ShiftChoices>(name: Name): ShiftChoices[Name] | undefined {
    return sharedValue(this.props.shifts.map((shift) => choicesOf(shift, this.props.panel.plan)[name]));
  }
}
