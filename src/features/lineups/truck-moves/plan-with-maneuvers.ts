import { cached } from '@core/reactive/cached';
import { tracked } from '@core/reactive/tracked';
import type { SummaryPlan } from '@features/plans/summary/records/summary-plan';
import { milesBetweenSites } from '@platform/maps/geometry';
import { statusGroup } from '@records/plans/status/plan-statuses';
import type { PlanNode } from './maneuver-tree';

const STATUSES = statusGroup('editing', 'submitted', 'approved');

/** Measured in a straight line. After a longer drive, no time is left to work there. */
const FARTHEST_MOVE_MILES = 150;

/** Whether trucks can move to and from a plan. */
export function takesPartInManeuvers(plan: SummaryPlan): boolean {
  return Boolean(
    plan.startSite &&
    plan.requiresTrucking &&
    plan.requiresMaterials &&
    !plan.isOnlyForEquipmentMovement &&
    plan.materialSites.length > 0 &&
    [...plan.jobProductionPlanSegments, ...plan.jobProductionPlanMaterialTypes].some(
      ({ quantity }) => (quantity ?? 0) > 0,
    ) &&
    STATUSES.has(plan.status),
  );
}

/** Returns the day's plans, linked so that each knows where its trucks can go next. */
export function nodesOf(plans: readonly SummaryPlan[]): PlanWithManeuvers[] {
  const nodes: PlanWithManeuvers[] = [];
  for (const plan of plans) nodes.push(new PlanWithManeuvers(plan, nodes));

  return nodes;
}

export class PlanWithManeuvers implements PlanNode<SummaryPlan> {
  @tracked accessor planTripDistanceFromMaps: number | undefined;

  constructor(
    readonly plan: SummaryPlan,
    private readonly others: readonly PlanWithManeuvers[],
  ) {}

  /** Trucks usually deliver to the job site. If they start there, they haul material away from it. */
  get planTripDestination() {
    const { startSite, jobSite, materialSites } = this.plan;

    return startSite && !startSite.isMaterialSite ? materialSites[0] : jobSite;
  }

  get bestKnownPlanTripDistance(): number | null {
    return this.planTripDistanceFromMaps || milesBetweenSites(this.plan.startSite, this.planTripDestination);
  }

  @cached get eligiblePlansWithManeuvers(): readonly PlanWithManeuvers[] {
    return this.others.filter((other) => other !== this && this.canBeFollowedBy(other));
  }

  /** Whether a truck can go on to the other plan: it must have work left, be near enough, and take this kind of truck. */
  private canBeFollowedBy({ plan }: PlanWithManeuvers): boolean {
    const [own, asked] = [this.plan.trailerClassificationIds, plan.trailerClassificationIds];
    const fits = own.length === 0 || asked.length === 0 || asked.some((id) => own.includes(id));
    const isOver = plan.endTime && this.plan.startAt && plan.endTime <= this.plan.startAt;
    const miles = milesBetweenSites(this.planTripDestination, plan.startSite) ?? 0;

    return fits && !isOver && miles <= FARTHEST_MOVE_MILES;
  }
}
