import { cached } from '@core/reactive/cached';
import { tracked } from '@core/reactive/tracked';
import { sortByDescending } from '@lib/lists/sort-by';
import { sumBy } from '@lib/numbers/statistics';
import type { Maybe } from '@lib/values/presence';
import { type AddressedSite, milesBetweenSites } from '@platform/maps/geometry';

const MOST_CHAINS = 10;

interface PlanPlace {
  readonly id: string;
  readonly startSite: Maybe<AddressedSite>;
}

/** A plan that a truck can leave for another one. */
export interface PlanNode<Plan extends PlanPlace = PlanPlace> {
  readonly plan: Plan;
  /** The site at which the trips of this plan end. */
  readonly planTripDestination: Maybe<AddressedSite>;
  /** In miles. This is the empty way back that a move saves. */
  readonly bestKnownPlanTripDistance: number | null;
  readonly eligiblePlansWithManeuvers: readonly PlanNode<Plan>[];
}

interface ManeuverArgs<Plan extends PlanPlace> {
  /** Every move that was made so far. All chains share them, so that the maps are asked only once for each. */
  readonly maneuvers: Maneuver<Plan>[];
  /** The most moves in one chain. */
  readonly treeDepth: number;
}

/** A truck's move from the site where one plan's trips end to the site where the next plan's trips begin. */
export class Maneuver<Plan extends PlanPlace = PlanPlace> {
  @tracked accessor planTripTravelTimeFromMaps: number | undefined;
  @tracked accessor planTripDistanceFromMaps: number | undefined;

  constructor(
    readonly comingFrom: PlanNode<Plan>,
    readonly goingTo: PlanNode<Plan>,
  ) {}

  get distanceBetweenPlans(): number | null {
    return milesBetweenSites(this.comingFrom.planTripDestination, this.goingTo.plan.startSite);
  }

  get bestKnownDistanceBetweenPlans(): number | null {
    return this.planTripDistanceFromMaps || this.distanceBetweenPlans;
  }

  /** Negative if the drive to the next plan is longer than the way back would have been. */
  get emptyMilesReduced(): number {
    const [back, detour] = [this.comingFrom.bestKnownPlanTripDistance, this.bestKnownDistanceBetweenPlans];

    return back === null || detour === null ? 0 : back - detour;
  }

  get emptyMilesReducedByPct(): number | null {
    const back = this.comingFrom.bestKnownPlanTripDistance;

    return back ? (this.emptyMilesReduced / back) * 100 : null;
  }
}

/** The chains of moves that a truck can make from a plan. */
export class ManeuverTree<Plan extends PlanPlace = PlanPlace> {
  constructor(
    private readonly args: ManeuverArgs<Plan>,
    private readonly planWithManeuvers: PlanNode<Plan>,
  ) {}

  @cached get treeArray(): PlanNode<Plan>[][] {
    return this.generateArrayFromTree(this.planWithManeuvers, []);
  }

  @cached get maneuversTreeArray(): Maneuver<Plan>[][] {
    return this.treeArray.map((chain) =>
      chain.slice(1).map((goingTo, index) => this.maneuverBetween(chain[index] ?? goingTo, goingTo)),
    );
  }

  /** The ten chains that save the most empty miles, best first. */
  @cached get bestManeuversTreeArray(): Maneuver<Plan>[][] {
    return sortByDescending(this.maneuversTreeArray, (chain) => sumBy(chain, 'emptyMilesReduced')).slice(
      0,
      MOST_CHAINS,
    );
  }

  private generateArrayFromTree(node: PlanNode<Plan>, path: readonly PlanNode<Plan>[]): PlanNode<Plan>[][] {
    const canGoOn = !path.includes(node) && path.length < this.args.treeDepth;
    const chains = canGoOn
      ? node.eligiblePlansWithManeuvers.flatMap((next) => this.generateArrayFromTree(next, [node, ...path]))
      : [];

    return chains.length > 0 ? chains.map((chain) => [node, ...chain]) : [[node]];
  }

  private maneuverBetween(comingFrom: PlanNode<Plan>, goingTo: PlanNode<Plan>): Maneuver<Plan> {
    const { maneuvers } = this.args;
    const known = maneuvers.find(
      (each) => each.comingFrom.plan.id === comingFrom.plan.id && each.goingTo.plan.id === goingTo.plan.id,
    );
    if (known) return known;

    const maneuver = new Maneuver(comingFrom, goingTo);
    maneuvers.push(maneuver);
    return maneuver;
  }
}
