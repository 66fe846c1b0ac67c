import { cached } from '@core/reactive/cached';
import { tracked } from '@core/reactive/tracked';
import type { Flow } from '@core/tasks/run';
import { spawn } from '@core/tasks/spawn';
import { task } from '@core/tasks/task';
import { all } from '@core/tasks/waits';
import { ViewState } from '@core/views/view-state';
import { DistanceCalculator } from '@data/directions/distance-calculator';
import type { SummaryPlan } from '@features/plans/summary/records/summary-plan';
import { sortBy } from '@lib/lists/sort-by';
import { uniq } from '@lib/lists/uniq';
import { metersToMiles, truckDrivingMinutes } from '@lib/units/distance';
import { type Maneuver, ManeuverTree } from './maneuver-tree';
import { nodesOf, PlanWithManeuvers } from './plan-with-maneuvers';

/** A truck rarely moves more than twice a day, and each further move would multiply the chains. */
const TREE_DEPTH = 2;

export type PlanManeuver = Maneuver<SummaryPlan>;

export interface Branch {
  maneuver: PlanManeuver;
  branches: Branch[];
}

interface Props {
  /** The plans of one day. */
  plans: readonly SummaryPlan[];
  startPlanId: string | undefined;
}

/** Works out to which plans the trucks of a plan could go next, and how many empty miles each way saves. */
export class TruckMoves extends ViewState<Props> {
  @tracked accessor startPlanId = this.props.startPlanId ?? this.plans[0]?.id;
  /** The chain of moves that the dispatcher has picked, first move first. */
  @tracked accessor selectedChain: readonly PlanManeuver[] | undefined;

  private readonly args = { maneuvers: [], treeDepth: TREE_DEPTH };
  private readonly measured = new Set<PlanManeuver>();

  /** Sorted by start, because the earliest plans have trucks to spare first. */
  get plans(): SummaryPlan[] {
    return sortBy(this.props.plans, (plan) => plan.startAt?.getTime());
  }

  override setUp(): void {
    this.watch(
      () => this.bestChains.length > 0,
      () => this.measureTask.start(),
    );
    this.watch(
      () => this.startPlanId,
      () => this.measureTask.start(),
    );
  }

  @cached private get nodes(): PlanWithManeuvers[] {
    return nodesOf(this.props.plans);
  }

  @cached private get tree(): ManeuverTree<SummaryPlan> | undefined {
    const start = this.nodes.find(({ plan }) => plan.id === this.startPlanId);

    return start && new ManeuverTree(this.args, start);
  }

  private get bestChains(): PlanManeuver[][] {
    return this.tree?.bestManeuversTreeArray.filter((chain) => chain.length > 0) ?? [];
  }

  /** While this is true, the order of the best moves can still change. */
  get isMeasuring(): boolean {
    return this.measureTask.isRunning;
  }

  @cached get branches(): Branch[] {
    return branchesOf(this.bestChains);
  }

  readonly startFrom = (planId: string): void => {
    this.startPlanId = planId;
    this.selectedChain = undefined;
  };

  /**
   * Asks the maps for the distances of the best chains only. These can bring other chains to the top, so this repeats until all
   * the best ones are measured.
   */
  private readonly measureTask = task(this, { policy: 'drop' }, function* (): Flow {
    for (;;) {
      const unknown = uniq(this.bestChains.flat()).filter((each) => !this.measured.has(each));
      if (unknown.length === 0) return;

      for (const maneuver of unknown) this.measured.add(maneuver);
      yield* all(unknown.map((maneuver) => spawn(this, () => this.measure(maneuver))));
    }
  });

  private *measure(maneuver: PlanManeuver): Flow {
    const { comingFrom, goingTo } = maneuver;
    const maps = this.use(DistanceCalculator);
    const way = yield* maps.getDirections(comingFrom.planTripDestination, goingTo.plan.startSite);
    if (way) {
      maneuver.planTripDistanceFromMaps = metersToMiles(way.distance) ?? undefined;
      maneuver.planTripTravelTimeFromMaps = truckDrivingMinutes(way.drivingTime);
    }

    if (comingFrom instanceof PlanWithManeuvers && !comingFrom.planTripDistanceFromMaps) {
      const miles = yield* maps.getMiles(comingFrom.plan.startSite, comingFrom.planTripDestination);
      comingFrom.planTripDistanceFromMaps = miles ?? undefined;
    }
  }
}

function branchesOf(chains: readonly (readonly PlanManeuver[])[]): Branch[] {
  const first = new Set(chains.flatMap(([maneuver]) => maneuver ?? []));

  return [...first].map((maneuver) => ({
    maneuver,
    branches: branchesOf(chains.filter((chain) => chain[0] === maneuver).map((chain) => chain.slice(1))),
  }));
}
