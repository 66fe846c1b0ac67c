import { errorObjectsOf } from '@core/errors/server-error';
import { cached } from '@core/reactive/cached';
import { tracked } from '@core/reactive/tracked';
import type { RecordOf } from '@core/store/record-types';
import { computedTask } from '@core/tasks/computed-task';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { BulkRun } from '@data/persistence/bulk-run';
import { asShown, recheck, type Seen, type Shown } from '@data/persistence/recheck';
import { saveValues } from '@data/persistence/save-values';
import { toTheEnd } from '@data/persistence/to-the-end';
import { tryDelete } from '@data/persistence/try-save';
import { tellOfLeftMoves } from '@features/plans/machine-moves/ordered-lowboy';
import { JobProductionPlanSummaryService } from '@features/plans/summary/job-production-plan-summary';
import { conflictInError } from '@lib/labels/conflict-in-error';
import { errorSentence } from '@lib/labels/error-sentence';
import { groupRecordsBy } from '@lib/lists/group-by';
import { joinPresent } from '@lib/text/join';
import { countOf } from '@lib/text/pluralize';
import { compact } from '@lib/values/presence';
import { FlashMessages } from '@platform/flash/flash-messages';
import { holderChange, whyMachineStays } from '@records/crews/holder-change';
import { Confirm } from '@ui/overlays/confirm';
import { RowSelection } from '@ui/selection/row-selection';
import { CrewRequirementForm, type RequirementValues } from '../crew-requirement-form';
import {
  loadRequirements,
  type Requirement,
  requirementsOf,
  type Resource,
  type ResourceType,
} from '../plan-crew';
import { CrewChoices } from './crew-choices';

type Holder = Requirement['resourceId'];

/** The holder of each position, as the user sees it now. */
export function withHolders(requirements: readonly Seen<Requirement>[]): Shown<Holder> {
  return asShown(requirements, ({ resourceId }) => resourceId);
}

/** A plan's labor, or its equipment: the requirements and the changes to them. */
export class CrewSection extends CrewChoices {
  @tracked accessor isBulkSelecting = false;

  readonly selection = new RowSelection<Requirement>();

  /** Loads the requirements again when the plan moves, because their effective times move with it. */
  readonly loaded = computedTask(
    this,
    () => this.timing,
    function* () {
      return yield* loadRequirements(this.props.plan, this.props.resourceType);
    },
  );

  readonly assignTask = task(this, function* (requirement: Requirement, resourceId: string): Flow {
    yield* this.changeResource(requirement, resourceId, 'Error assigning');
  });

  readonly unAssignTask = task(this, (requirement: Requirement) =>
    toTheEnd(this, () => this.unassign(requirement)),
  );

  readonly assignLaborRequirementTask = task(
    this,
    function* (requirement: RecordOf<'equipment-requirement'>, laborRequirementId: string | null): Flow {
      try {
        yield* saveValues(requirement, { laborRequirementId });
      } catch (failure) {
        this.handleRefusal('Error assigning labor requirement', failure);
      }
    },
  );

  /** Asks the user, and then deletes these positions. */
  readonly askToDeleteTask = task(
    this,
    { policy: 'drop' },
    function* (doomed: readonly Seen<Requirement>[]): Flow {
      const shown = withHolders(doomed);
      const names = joinPresent(
        doomed.map(({ resource }) => resource?.nickname),
        ', ',
      );
      const question = {
        title: `Delete ${countOf(doomed.length, 'requirement')}?`,
        message:
          names && `This takes off the plan: ${names}. Times, notes and other details are deleted, too.`,
        confirmLabel: 'Delete',
        isDestructive: true,
      };

      if (yield* this.use(Confirm).ask(question)) yield* this.deleteTask.perform(shown);
    },
  );

  /** First unassigns the people, so that the server can tell them. Then it deletes. If unassigning fails, nothing is deleted. */
  readonly deleteTask = task(this, function* (shown: Shown<Holder>): Flow {
    // This goes on after the user has left the page. Otherwise a requirement could be unassigned, but not deleted.
    yield* toTheEnd(this, () => this.remove(shown));
  });

  readonly setCostClassificationTask = task(
    this,
    function* (projectCostClassificationId: string | null): Flow {
      const shown = withHolders(this.selectedRequirements);
      yield* toTheEnd(this, function* (): Flow {
        yield* this.saveEach(yield* this.stillAsShown(shown), { projectCostClassificationId });
      });
      this.setBulkSelecting(false);
    },
  );

  readonly addAndAssignRequirementTask = task(
    this,
    function* (resource: Resource, skipsOverlapCheck = false): Flow {
      try {
        yield* this.save(resource.crewType, {
          jobProductionPlanId: this.props.plan.id,
          resourceClassificationId: resource.classificationId,
          resourceId: resource.id,
          isValidatingOverlapping: !skipsOverlapCheck,
        });
      } catch (failure) {
        // A colleague may have booked the resource meanwhile. The list then offers to add it all the same. Or the response was lost,
        // and the resource is on the plan.
        this.availability.retry();
        this.loaded.retry();
        throw failure;
      }
      this.refreshSummary();
    },
  );

  @cached get requirements(): Requirement[] {
    return groupRecordsBy(requirementsOf(this.props.plan, this.props.resourceType), {
      groupKey: 'classificationId',
      sortKey: 'classificationName',
    }).flat();
  }

  get selectedRequirements(): Seen<Requirement>[] {
    return this.selection.among(this.requirements);
  }

  setBulkSelecting(isOn: boolean): void {
    this.isBulkSelecting = isOn;
    this.selection.clear();
  }

  selectClassificationOf({ classificationId }: Requirement): void {
    this.selection.tick(this.requirements.filter((each) => each.classificationId === classificationId));
  }

  private stillAsShown(
    shown: Shown<Holder>,
    whyNot: (position: Requirement, shownId: Holder) => string | false = holderChange,
  ): Flow<Requirement[]> {
    return recheck(this, shown, {
      noun: 'position',
      load: () => loadRequirements(this.props.plan, this.props.resourceType, ['time-sheet']),
      whyNot,
    });
  }

  private *unassign(requirement: Requirement): Flow {
    const hindrance = yield* whyMachineStays(requirement);

    if (hindrance) this.use(FlashMessages).warning(hindrance);
    else yield* this.changeResource(requirement, null, 'Error unassigning');
  }

  private *remove(shown: Shown<Holder>): Flow {
    // The hours of a position would be deleted with it, even if they are approved.
    const requirements = yield* this.stillAsShown(shown, (position, shownId) =>
      position.timeSheet ? 'closed by its time sheet' : holderChange(position, shownId),
    );
    const moveIds = compact(
      requirements.flatMap((each) =>
        each.crewType === 'equipment'
          ? [each.inboundMovementRequirementId, each.outboundMovementRequirementId]
          : [],
      ),
    );
    const assigned = requirements.filter(({ isAssigned }) => isAssigned);

    if (assigned.length > 0) {
      yield* this.saveEach(assigned, { resourceId: null });
      this.use(FlashMessages).success('Resources Unassigned');
    }

    if (yield* tryDelete(requirements)) {
      this.setBulkSelecting(false);
      tellOfLeftMoves(this.props.plan, moveIds);
    }
    this.refreshSummary();
  }

  /** Fails with the name of each position that was refused. The others are saved. */
  private *saveEach(requirements: readonly Requirement[], values: Partial<RequirementValues>): Flow {
    const run = new BulkRun<Requirement>(this);
    yield* run.change(requirements, (each) => this.save(each, values));
    run.throwRefusals(
      ({ resource, classificationName }) => resource?.nickname ?? classificationName ?? 'Position',
    );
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
      this.handleRefusal(failureMessage, failure);
    }

    this.refreshSummary();
  }

  private handleRefusal(message: string, failure: unknown): void {
    // Loads the crew and its other bookings again, because a refusal often means that somebody else has changed them.
    this.loaded.retry();
    this.availability.retry();

    // The notice has to name the other booking, so it shows the server's own text.
    const conflict = errorObjectsOf(failure).find(conflictInError);
    if (conflict) {
      this.use(FlashMessages).error(conflict.detail, { label: message });
      return;
    }

    const reasons = errorObjectsOf(failure)
      .map(({ detail }) => errorSentence(detail))
      .join('; ');

    this.use(FlashMessages).error(reasons ? `${message}: ${reasons}` : message);
  }

  private refreshSummary(): void {
    this.use(JobProductionPlanSummaryService).fetchJobProductionPlanReadOnlyCrewRequirementsTask.start(
      this.props.plan.id,
    );
  }
}
