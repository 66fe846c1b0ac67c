import { errorObjectsOf } from '@core/errors/server-error';
import { cached } from '@core/reactive/cached';
import { tracked } from '@core/reactive/tracked';
import type { RecordOf } from '@core/store/record-types';
import { computedTask } from '@core/tasks/computed-task';
import type { Loadable } from '@core/tasks/loadable';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { all } from '@core/tasks/waits';
import { ViewState } from '@core/views/view-state';
import { QueryAll } from '@data/loading/query-all';
import { ModelPersistence } from '@data/persistence/model-persistence';
import { saveValues } from '@data/persistence/save-values';
import { Store } from '@data/store/store';
import type { Plan } from '@features/plan-editing/editor/plan-editor';
import { JobProductionPlanSummaryService } from '@features/plans/summary/job-production-plan-summary';
import { formatJobLabel } from '@lib/labels/job-labels';
import { groupRecordsBy } from '@lib/lists/group-by';
import { toggled } from '@lib/lists/membership';
import { uniq } from '@lib/lists/uniq';
import { FlashMessages } from '@platform/flash/flash-messages';
import { LaborerLoader } from '@records/crews/laborer-loader';
import { EquipmentLoader } from '@records/equipment/equipment-loader';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { CrewRequirementForm, type RequirementValues } from '../crew-requirement-form';
import { getOverlappingRequirements } from '../get-overlapping-requirements';
import {
  loadRequirements,
  type Requirement,
  requirementsOf,
  type Resource,
  type ResourceType,
} from '../plan-crew';
import { loadOverlappingRequirements, loadUnavailabilities, windowOf } from './availability';

export interface CrewSectionProps {
  plan: Plan;
  resourceType: ResourceType;
}

const COST_ITEMS = 'project-phase-revenue-item.project-phase-cost-items';

/** A plan's labor, or its equipment: the requirements, who could fill them, and the changes to them. */
export class CrewSection extends ViewState<CrewSectionProps> {
  @tracked accessor isBulkSelecting = false;
  @tracked private accessor selection: readonly Requirement[] = [];

  /** Loaded again when the plan moves in time, since the effective times move with it. */
  readonly loaded = computedTask(
    this,
    () => this.timing,
    function* () {
      return yield* loadRequirements(this.props.plan, this.props.resourceType);
    },
  );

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
        filter: { 'job-production-plan': planId },
        include: [
          `${COST_ITEMS}.project-cost-classification`,
          `${COST_ITEMS}.project-resource-classification`,
        ],
      });

      return links.flatMap((link) => link.projectPhaseRevenueItem?.projectPhaseCostItems ?? []);
    },
  );

  readonly assignTask = task(this, function* (requirement: Requirement, resourceId: string): Flow {
    yield* this.changeResource(requirement, resourceId, 'Error assigning');
  });

  readonly unAssignTask = task(this, function* (requirement: Requirement): Flow {
    const movementIds = this.movementsHolding(requirement).map(({ id }) => id);

    if (movementIds.length === 0) yield* this.changeResource(requirement, null, 'Error unassigning');
    else
      this.use(FlashMessages).warning(
        `Cannot unassign resource because it is assigned to a movement requirement : [${movementIds.join(', ')}]`,
      );
  });

  readonly assignLaborRequirementTask = task(
    this,
    function* (requirement: RecordOf<'equipment-requirement'>, laborRequirementId: string | null): Flow {
      try {
        yield* saveValues(requirement, { laborRequirementId });
      } catch (failure) {
        this.flashRefusal('Error assigning labor requirement', failure);
      }
    },
  );

  /** Resources are unassigned first, so that the server can tell them. Nothing is deleted unless all of that works. */
  readonly deleteTask = task(this, function* (requirements: readonly Requirement[]): Flow {
    const assigned = requirements.filter(({ isAssigned }) => isAssigned);

    if (assigned.length > 0) {
      yield* all(assigned.map((requirement) => this.save(requirement, { resourceId: null })));
      this.use(FlashMessages).success('Resources Unassigned');
    }

    const { isSuccessful } = yield* this.use(ModelPersistence).destroyRecords({ models: requirements });
    if (isSuccessful) this.setBulkSelecting(false);
    this.refreshSummary();
  });

  readonly setCostClassificationTask = task(
    this,
    function* (projectCostClassificationId: string | null): Flow {
      yield* all(this.selectedRequirements.map((each) => this.save(each, { projectCostClassificationId })));
      this.setBulkSelecting(false);
    },
  );

  readonly addAndAssignRequirementTask = task(
    this,
    function* (resource: Resource, skipsOverlapCheck = false): Flow {
      yield* this.save(resource.crewType, {
        jobProductionPlanId: this.props.plan.id,
        resourceClassificationId: resource.classificationId,
        resourceId: resource.id,
        isValidatingOverlapping: !skipsOverlapCheck,
      });
      this.refreshSummary();
    },
  );

  @cached get requirements(): Requirement[] {
    return groupRecordsBy(requirementsOf(this.props.plan, this.props.resourceType), {
      groupKey: 'classificationId',
      sortKey: 'classificationName',
    }).flat();
  }

  get selectedRequirements(): Requirement[] {
    return this.requirements.filter((requirement) => this.selection.includes(requirement));
  }

  get resources(): Loadable<readonly Resource[]> {
    const { customerId } = this.props.plan;
    if (this.props.resourceType === 'labor') return this.use(LaborerLoader).forCustomer(customerId);

    return this.use(EquipmentLoader)
      .forBranch(this.use(NavHierarchy).branchId)
      .narrowed((piece) => piece.isBranchLevel || piece.organizationId === customerId);
  }

  /** The assigned requirements of the customer's other plans at this plan's time. */
  @cached get overlappingRequirements() {
    const { plan, resourceType } = this.props;
    const held: readonly Requirement[] = this.use(Store).peekAll(`${resourceType}-requirement`);
    const requirements = [...(this.availability.value?.overlapping ?? []), ...held];

    return getOverlappingRequirements({ requirements, ...windowOf(plan) }).filter(
      ({ resourceId, jobProductionPlanId }) => resourceId && jobProductionPlanId !== plan.id,
    );
  }

  /** The other jobs that have the resource at this plan's time; empty when there are none. */
  otherJobsOf(resourceId: string | null): string {
    const plans = this.overlappingRequirements
      .filter((other) => other.resourceId === resourceId)
      .map(({ jobProductionPlan: plan }) => (plan && formatJobLabel(plan)) || 'another plan');

    return uniq(plans).join(', ');
  }

  unavailabilityOf({ resourceIdentifier }: Pick<Resource, 'resourceIdentifier'>) {
    return this.availability.value?.unavailabilities.find(
      ({ resourceId }) => resourceId === resourceIdentifier,
    );
  }

  setBulkSelecting(isOn: boolean): void {
    this.isBulkSelecting = isOn;
    this.selection = [];
  }

  toggleSelected(requirement: Requirement): void {
    this.selection = toggled(this.selection, requirement);
  }

  selectClassificationOf({ classificationId }: Requirement): void {
    const alike = this.requirements.filter((each) => each.classificationId === classificationId);

    this.selection = uniq([...this.selection, ...alike]);
  }

  private get timing() {
    const { startOn, startAt, endAt } = windowOf(this.props.plan);

    return [this.props.plan.id, startOn, startAt?.getTime(), endAt?.getTime()];
  }

  private save(subject: Requirement | ResourceType, values: Partial<RequirementValues>) {
    return new CrewRequirementForm(this.app, subject)
      .stage(values)
      .saveTask.performUnlinked({ throwErrors: true });
  }

  private *changeResource(requirement: Requirement, resourceId: string | null, failureMessage: string): Flow {
    try {
      yield* this.save(requirement, { resourceId });
    } catch (failure) {
      this.flashRefusal(failureMessage, failure);
    }

    this.refreshSummary();
  }

  private movementsHolding({ id, resourceId }: Requirement) {
    return this.use(Store)
      .peekAll('equipment-movement-requirement')
      .filter(
        (move) =>
          move.equipmentId === resourceId &&
          [move.inboundRequirementId, move.outboundRequirementId].includes(id),
      );
  }

  private flashRefusal(message: string, failure: unknown): void {
    const reasons = errorObjectsOf(failure)
      .map(({ detail }) => detail)
      .join('; ');

    this.use(FlashMessages).error(reasons ? `${message}: ${reasons}` : message);
  }

  private refreshSummary(): void {
    this.use(JobProductionPlanSummaryService).fetchJobProductionPlanReadOnlyCrewRequirementsTask.start(
      this.props.plan.id,
    );
  }
}
