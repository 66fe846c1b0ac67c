import { cached } from '@core/reactive/cached';
import { tracked } from '@core/reactive/tracked';
import type { SummaryPlan } from '@features/plans/summary/records/summary-plan';
import { milesBetweenSites } from '@platform/maps/geometry';
import { statusGroup } from '@records/plans/status/plan-statuses';
import type { PlanNode } from './maneuver-tree';

const STATUSES = statusGroup('editing', 'submitted', 'approved');

/** As the crow flies. A truck that is sent any farther has no day left to work there. */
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

/** The day's plans as the places that a truck can go to. */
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

  /** Material is hauled to the job, or away from it when the trucks start there. */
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

  /** There must still be work within reach at the other plan, for the kind of truck that this one has. */
  private canBeFollowedBy({ plan }: PlanWithManeuvers): boolean {
    const [own, asked] = [this.plan.trailerClassificationIds, plan.trailerClassificationIds];
    const fits = own.length === 0 || asked.length === 0 || asked.some((id) => own.includes(id));
    const isOver = plan.endTime && this.plan.startAt && plan.endTime <= this.plan.startAt;
    const miles = milesBetweenSites(this.planTripDestination, plan.startSite) ?? 0;

    return fits && !isOver && miles <= FARTHEST_MOVE_MILES;
  }
}
