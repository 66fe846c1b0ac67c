import { cached } from '@core/reactive/cached';
import { tracked } from '@core/reactive/tracked';
import type { RecordOf } from '@core/store/record-types';
import { type ComputedTask, computedTask } from '@core/tasks/computed-task';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { sleep } from '@core/tasks/waits';
import { ViewState } from '@core/views/view-state';
import { trySave } from '@data/persistence/try-save';
import { FlashMessages } from '@platform/flash/flash-messages';
import {
  SegmentBalancesService,
  type TruckCountBalances,
} from '@records/plans/balances/segment-balances-service';
import { estimateDrivingMinutes } from '@records/plans/driving-minutes';
import type { CycleParameter } from '@records/plans/segments/truck-cycle';
import {
  missingValues,
  overridesOf,
  PLAN_PARAMETERS,
  type PlanParameter,
  type Trial,
  triedBalance,
  triedOwnValue,
} from './trial';

type Plan = RecordOf<'job-production-plan'>;
type Segment = RecordOf<'job-production-plan-segment'>;

const TYPING_PAUSE = 1500;
const MANY_TRUCKS = 50;
const NO_TRIAL: Trial = { plan: {}, segments: {} };

/** Finds the number of trucks that wastes the least money. It uses the plan's values, or values that the user tries out. */
export class TruckBalanceState extends ViewState<{ plan: Plan }> {
  /** The values that the user is typing. The search uses them after a pause in the typing. */
  @tracked accessor typed = NO_TRIAL;
  @tracked accessor applied = NO_TRIAL;
  @tracked accessor hasPassedManyTrucks = false;
  @tracked accessor estimatedIds: readonly string[] = [];

  readonly simulations: ComputedTask<TruckCountBalances[]> = computedTask(
    this,
    () => {
      const { plan } = this.props;

      return [
        plan.plannedNonProductionTruckCount,
        ...PLAN_PARAMETERS.map((name) => plan[name]),
        ...plan.jobProductionPlanSegmentsSorted.map(({ id, updatedAt }) => `${id} ${Number(updatedAt)}`),
        this.applied,
      ];
    },
    () => this.simulate(),
  );

  /** The best number of trucks. If two numbers cost the same, it is the smaller one. */
  @cached get best(): TruckCountBalances | undefined {
    return this.simulations.value?.reduce((best, each) =>
      each.planBalance.imbalanceCost < best.planBalance.imbalanceCost ? each : best,
    );
  }

  /**
   * The names of the values that are missing. Without them, every number of trucks costs the same, and the first would seem the
   * best.
   */
  @cached get missing(): string[] {
    return missingValues(this.props.plan, this.applied);
  }

  get isDirty(): boolean {
    return this.typed !== this.applied;
  }

  planValueOf(name: PlanParameter): number | null {
    const { plan } = this.typed;

    return (name in plan ? plan[name] : this.props.plan[name]) ?? null;
  }

  tryOnPlan(name: PlanParameter, value: number | null): void {
    this.typed = { ...this.typed, plan: { ...this.typed.plan, [name]: value } };
    this.applyTask.start();
  }

  tryOnSegment({ id }: Segment, name: CycleParameter, value: number | null): void {
    const { segments } = this.typed;

    this.typed = { ...this.typed, segments: { ...segments, [id]: { ...segments[id], [name]: value } } };
    if (name === 'drivingMinutesPerCycle')
      this.estimatedIds = this.estimatedIds.filter((each) => each !== id);
    this.applyTask.start();
  }

  readonly reset = (): void => {
    this.typed = NO_TRIAL;
    this.applyNow();
  };

  readonly estimateTask = task(this, { policy: 'drop' }, function* (segment: Segment): Flow {
    const tried = () => triedOwnValue(segment, 'drivingMinutesPerCycle', this.typed);
    const before = tried();
    const minutes = yield* estimateDrivingMinutes(this.props.plan, yield* segment.load('materialSite'));

    if (minutes === null) {
      this.use(FlashMessages).warning('No route was found.');
      return;
    }
    // If the user has typed another value in the meantime, that value stays.
    if (tried() !== before) return;

    this.tryOnSegment(segment, 'drivingMinutesPerCycle', minutes);
    this.applyNow();
    this.estimatedIds = [...this.estimatedIds, segment.id];
  });

  /** Saves the plan's values, including one that the user is still typing. */
  readonly savePlanTask = task(this, { policy: 'drop' }, function* (): Flow {
    this.applyNow();
    const { plan: values } = this.applied;
    if (!(yield* trySave(this.props.plan, values, { successMessage: 'The plan was updated.' }))) return;

    this.typed = { ...this.typed, plan: without(this.typed.plan, values) };
    this.applyNow();
  });

  readonly saveSegmentTask = task(this, { policy: 'drop' }, function* (segment: Segment): Flow {
    this.applyNow();
    const tried = this.applied.segments[segment.id] ?? {};
    const values = overridesOf(segment, this.applied);
    if (!(yield* trySave(segment, values, { successMessage: 'The segment was updated.' }))) return;

    const { segments } = this.typed;
    this.typed = {
      ...this.typed,
      segments: { ...segments, [segment.id]: without(segments[segment.id], tried) },
    };
    this.applyNow();
  });

  private readonly applyTask = task(this, { policy: 'restartable' }, function* (): Flow {
    yield* sleep(TYPING_PAUSE);
    this.applied = this.typed;
  });

  private applyNow(): void {
    this.applyTask.cancelAll();
    this.applied = this.typed;
  }

  private *simulate(): Flow<TruckCountBalances[]> {
    const { plan } = this.props;
    const trial = this.applied;
    const { balancesOnSegmentsTask } = this.use(SegmentBalancesService);
    const simulations: TruckCountBalances[] = [];
    let [least, bestCount] = [Infinity, 0];
    this.hasPassedManyTrucks = false;

    for (let count = 2 + (plan.plannedNonProductionTruckCount ?? 0); ; count++) {
      const balances = yield* balancesOnSegmentsTask.perform(
        plan,
        count,
        (segment: Segment, trucks: number) => triedBalance(segment, trucks, trial),
      );
      if (!balances) return simulations;

      simulations.push(balances);
      const { imbalanceCost } = balances.planBalance;
      if (imbalanceCost < least) [least, bestCount] = [imbalanceCost, count];
      if (count > MANY_TRUCKS) this.hasPassedManyTrucks = true;
      if (count >= 1.5 * bestCount) return simulations;

      // If the loads are small, the search may need thousands of trucks. These pauses let the page respond.
      if (count % MANY_TRUCKS === 0) yield* sleep(0);
    }
  }
}

/** Removes the saved values from the typed ones. A value that the user has changed since stays. */
function without<Values extends object>(typed: Values | undefined, saved: Values): Partial<Values> {
  const entries = Object.entries(typed ?? {}).filter(
    ([name, value]) => !(name in saved) || (saved as Record<string, unknown>)[name] !== value,
  );

  return Object.fromEntries(entries) as Partial<Values>;
}
