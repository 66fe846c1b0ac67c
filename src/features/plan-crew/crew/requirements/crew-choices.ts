import { cached } from '@core/reactive/cached';
import { computedTask } from '@core/tasks/computed-task';
import type { Loadable } from '@core/tasks/loadable';
import { ViewState } from '@core/views/view-state';
import { QueryAll } from '@data/loading/query-all';
import type { Plan } from '@features/plans/editor/plan-editor';
import { formatJobLabel } from '@lib/labels/job-labels';
import { uniq } from '@lib/lists/uniq';
import { LaborerLoader } from '@records/crews/laborer-loader';
import { EquipmentLoader } from '@records/equipment/equipment-loader';
import { isCalledOff } from '@records/plans/status/is-called-off';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { getOverlappingRequirements } from '../get-overlapping-requirements';
import { isFilledBy, type Resource, type ResourceType } from '../plan-crew';
import { loadOverlappingRequirements, loadUnavailabilities, timesOf } from './availability';

export interface CrewProps {
  plan: Plan;
  resourceType: ResourceType;
}

/** For a new customer, which has nobody or no machine to put on a crew. */
export const NO_RESOURCES: Record<ResourceType, string> = {
  labor: 'No laborers yet. They are added under Laborers.',
  equipment: 'No equipment yet. It is added under Equipment.',
};

const COST_ITEMS = 'project-phase-revenue-item.project-phase-cost-items';

/**
 * The people or machines that could fill a plan's requirements, where else they are booked, and the cost items for their hours.
 */
export class CrewChoices extends ViewState<CrewProps> {
  readonly availability = computedTask(
    this,
    () => this.timing,
    function* () {
      const { plan, resourceType } = this.props;

      return {
        overlapping: yield* loadOverlappingRequirements(plan, resourceType),
        unavailabilities: yield* loadUnavailabilities(plan, resourceType),
      };
    },
  );

  readonly costItems = computedTask(
    this,
    () => this.props.plan.id,
    function* (planId) {
      const links = yield* this.use(QueryAll).perform('job-production-plan-project-phase-revenue-item', {
        filter: { job_production_plan: planId },
        include: [
          `${COST_ITEMS}.project-cost-classification`,
          `${COST_ITEMS}.project-resource-classification`,
        ],
      });

      return links.flatMap((link) => link.projectPhaseRevenueItem?.projectPhaseCostItems ?? []);
    },
  );

  get resources(): Loadable<readonly Resource[]> {
    const { customerId } = this.props.plan;
    if (this.props.resourceType === 'labor') return this.use(LaborerLoader).forCustomer(customerId);

    return this.use(EquipmentLoader)
      .forBranch(this.use(NavHierarchy).branchId)
      .narrowed((piece) => piece.isBranchLevel || piece.organizationId === customerId);
  }

  /** The assigned requirements of the customer's other plans at this plan's time. */
  @cached get overlappingRequirements() {
    const { plan } = this.props;
    // Leaves out the requirements that other pages have loaded. Their plans may have moved to another day since.
    const requirements = this.availability.value?.overlapping ?? [];

    return getOverlappingRequirements({ requirements, ...timesOf(plan) }).filter(
      ({ resourceId, jobProductionPlanId, jobProductionPlan: other }) =>
        resourceId && jobProductionPlanId !== plan.id && other && !isCalledOff(other),
    );
  }

  /**
   * Returns the names of other jobs that have this person or machine at the plan's time. The text is empty if there are none.
   */
  otherJobsOf(resource: Pick<Resource, 'id' | 'resourceIdentifier'>): string {
    const plans = this.overlappingRequirements
      .filter((other) => isFilledBy(other, resource))
      .map(({ jobProductionPlan: plan }) => (plan && formatJobLabel(plan)) || 'another plan');

    return uniq(plans).join(', ');
  }

  unavailabilityOf({ resourceIdentifier }: Pick<Resource, 'resourceIdentifier'>) {
    return this.availability.value?.unavailabilities.find(
      ({ resourceId }) => resourceId === resourceIdentifier,
    );
  }

  /** Changes when the plan moves, so that everything that depends on its times is loaded again. */
  protected get timing() {
    const { startOn, startAt, endAt } = timesOf(this.props.plan);

    return [this.props.plan.id, startOn, startAt?.getTime(), endAt?.getTime()];
  }
}
