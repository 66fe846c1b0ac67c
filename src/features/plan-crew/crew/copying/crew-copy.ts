import { cached } from '@core/reactive/cached';
import { tracked } from '@core/reactive/tracked';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { all } from '@core/tasks/waits';
import { ViewState } from '@core/views/view-state';
import { asShown, recheck } from '@data/persistence/recheck';
import { toTheEnd } from '@data/persistence/to-the-end';
import type { Plan } from '@features/plans/editor/plan-editor';
import { type CrewView, ofKind } from '@features/plans/roster/read-only-crew';
import { toggled } from '@lib/lists/membership';
import { FlashMessages } from '@platform/flash/flash-messages';
import { crewOf, loadRequirements, type Requirement, RESOURCE_TYPES, type ResourceType } from '../plan-crew';
import { switchCrewOn } from '../switch-crew-on';
import { copyCrew } from './copy-crew';
import { type Proposal, proposeAssignments } from './propose-assignments';

export interface CrewCopyProps {
  plan: Plan;
  /** Further plans that get the same crew. */
  otherPlans?: readonly Plan[];
  /** The plan to copy from, when the caller has chosen it already. */
  source?: Plan;
  /** Whether the dialog begins with only filling the plan's open requirements. */
  importOnlyAssignments?: boolean;
  onClose: () => void;
}

/** Copies a crew from another plan, or only fills the plan's open requirements with its people and machines. */
export class CrewCopy extends ViewState<CrewCopyProps> {
  @tracked accessor source: Plan | null = null;
  @tracked accessor importOnlyAssignments = false;
  @tracked accessor kind: CrewView = 'both';
  @tracked accessor isCopyingTimings = false;
  @tracked accessor isValidatingOverlapping = true;
  @tracked accessor skipExistingAssignments = true;

  @tracked private accessor allProposals: readonly Proposal[] = [];
  @tracked private accessor leftOut: readonly Requirement[] = [];

  override setUp(): void {
    this.selectSource(this.props.source ?? null);
  }

  /** This goes on after the user has left the page. Otherwise a plan could get its people without its machines. */
  readonly copyRequirementsTask = task(this, { policy: 'drop', captureErrors: true }, function* (): Flow {
    const { source } = this;
    if (!source) return;

    yield* toTheEnd(this, () => this.copyFrom(source));
    this.props.onClose();
  });

  /** A refused assignment shows beside its row, so the dialog stays open for it. */
  readonly applyAssignmentsTask = task(this, { policy: 'drop', captureErrors: true }, function* (): Flow {
    const proposals = this.proposalsToApply;

    if (yield* toTheEnd(this, () => this.apply(proposals))) this.props.onClose();
  });

  @cached get targets(): readonly Plan[] {
    return [this.props.plan, ...(this.props.otherPlans ?? [])];
  }

  get isWorking(): boolean {
    return this.copyRequirementsTask.isRunning || this.applyAssignmentsTask.isRunning;
  }

  @cached get offered(): Requirement[] {
    return this.source ? ofKind(crewOf(this.source), this.kind) : [];
  }

  get crewRequirementsToCopy(): Requirement[] {
    return this.offered.filter((requirement) => this.isChosen(requirement));
  }

  get proposals(): Proposal[] {
    return this.allProposals.filter(({ requirement }) => ofKind([requirement], this.kind).length > 0);
  }

  get proposalsToApply(): Proposal[] {
    return this.proposals.filter(({ requirement, form }) => form.isChanged && this.isChosen(requirement));
  }

  selectSource(source: Plan | null): void {
    this.source = source;
    this.leftOut = [];
    this.allProposals = source ? proposeAssignments(this.props.plan, source) : [];
    this.importOnlyAssignments =
      this.props.importOnlyAssignments ?? (source === this.props.source && this.proposalsToApply.length > 0);
  }

  isChosen(requirement: Requirement): boolean {
    return !this.leftOut.includes(requirement);
  }

  toggle(requirement: Requirement): void {
    this.leftOut = toggled(this.leftOut, requirement);
  }

  /** Returns the requirements that are still open. If a colleague has assigned somebody meanwhile, that person stays. */
  private *stillOpen(type: ResourceType, proposals: readonly Proposal[]): Flow<Requirement[]> {
    const shown = proposals.flatMap(({ requirement }) => (requirement.crewType === type ? requirement : []));

    return yield* recheck(this, asShown(shown), {
      noun: `${type} requirement`,
      load: () => loadRequirements(this.props.plan, type),
      whyNot: ({ isAssigned }) => isAssigned && 'filled',
    });
  }

  /** Returns true if no assignment was refused. */
  private *apply(proposals: readonly Proposal[]): Flow<boolean> {
    const open: Requirement[] = [];
    for (const type of RESOURCE_TYPES) open.push(...(yield* this.stillOpen(type, proposals)));

    const toSave = proposals.filter(({ requirement }) => open.includes(requirement));
    if (toSave.length > 0) yield* switchCrewOn(this.props.plan);
    const saved = yield* all(toSave.map(({ form }) => form.saveTask.perform()));
    const areSaved = saved.every(Boolean);

    if (areSaved && open.length === proposals.length) this.use(FlashMessages).success('Crew assigned.');
    return areSaved;
  }

  private *copyFrom(source: Plan): Flow {
    const { isCopyingTimings, isValidatingOverlapping, skipExistingAssignments } = this;

    const { wantedCount, refusals } = yield* copyCrew({
      source,
      targets: this.targets,
      requirements: this.crewRequirementsToCopy,
      isCopyingTimings,
      isValidatingOverlapping,
      skipExistingAssignments,
    });

    const flashMessages = this.use(FlashMessages);
    if (wantedCount === 0) flashMessages.info('Nothing was copied: all of it was there already.');
    else if (refusals.length === 0) flashMessages.success('Crew copied.');
    else {
      const reasons = refusals.map(({ detail }) => detail);
      flashMessages.warning(['Some of the crew could not be copied:', ...reasons].join('\n'), {
        sticky: true,
      });
    }
  }
}
