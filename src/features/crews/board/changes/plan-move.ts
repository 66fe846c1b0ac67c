import { tracked } from '@core/reactive/tracked';
import type { Flow, Run } from '@core/tasks/run';
import { spawn } from '@core/tasks/spawn';
import { task } from '@core/tasks/task';
import { all } from '@core/tasks/waits';
import { toTheEnd } from '@data/persistence/to-the-end';
import type { Day } from '@lib/dates/day';
import { canWork } from '@lib/hauling/who-can-work';
import { compact, type Maybe } from '@lib/values/presence';
import type { AssignableRequirement } from '@records/crew-assignment/requirements';
import { followUp } from '@ui/forms/follow-up';
import { type BoardRow, type CrewRow, isCrewRow, isHeldBy } from '../rows/row-rules';
import type { ChangeAction } from './change-action';
import { CrewChangeAction } from './crew-change-action';
import { DateChangeAction } from './date-change-action';
import { PlanChange } from './plan-change';
import { holderOf, requirementFor } from './plan-requirements';

/** Moves a plan to another day, another crew, or both. In draft mode or with objections, the move waits until the user agrees. */
export class PlanMove extends PlanChange {
  @tracked accessor isDraft = false;
  @tracked accessor dateChangeAction: DateChangeAction | null = null;
  @tracked accessor contextChangeAction: CrewChangeAction | null = null;
  @tracked private accessor confirmation: Run<void> | null = null;

  /** A move goes on after the user has left the board. Otherwise, the crew would come on the old day, and nobody would know. */
  private readonly outlivingOwner = { app: this.app };

  override setUp(): void {
    // The requirement outlives the board, so it must forget the draft's person.
    this.onDestroy(() => this.contextChangeAction?.withdraw());
  }

  /**
   * Moves the plan to a day. In the row of a person or a machine, they also join its crew. `leaving` is the row from which the
   * card was dragged. Returns true if there are no objections.
   */
  readonly moveJobTask = task(
    this.outlivingOwner,
    { policy: 'restartable' },
    (day: Day, row: Maybe<BoardRow>, isDraft: boolean, leaving?: Maybe<BoardRow>) =>
      this.moveJob(day, row, isDraft, leaving),
  );

  /** Takes the row's person or machine off the plan. */
  readonly unassignTask = task(this.outlivingOwner, { policy: 'restartable' }, (row: CrewRow) =>
    this.unassign(row),
  );

  readonly onConfirmTask = task(this.outlivingOwner, { policy: 'drop' }, () => this.confirm());

  /** Checks the move again, if the server refused the first check or could not be reached. */
  readonly tryAgainTask = task(this.outlivingOwner, { policy: 'drop' }, () => this.stage(this.isDraft));

  get actions(): ChangeAction[] {
    return compact([this.dateChangeAction, this.contextChangeAction]);
  }

  get headings(): string[] {
    return this.actions.map(({ actionHeading }) => actionHeading);
  }

  get objections(): string[] {
    return this.actions.flatMap(({ objections }) => objections);
  }

  /** The label of the button by which the user agrees. */
  get consentLabel(): string {
    if (this.errors.length > 0) return 'Try Again';

    if (this.actions.some((action) => action.isDoubleBooking)) return 'Book Them Twice';
    if (this.dateChangeAction?.isFeasible === false) return 'Move It Anyway';
    return this.contextChangeAction?.displaced ? 'Replace Them' : 'Manage Its Crew';
  }

  get isWorking(): boolean {
    const { moveJobTask, unassignTask, tryAgainTask, confirmation } = this;

    return [moveJobTask, unassignTask, tryAgainTask, confirmation].some((work) => work?.isRunning);
  }

  /** True once all objections are known. The user can then agree. */
  get isAwaitingConsent(): boolean {
    return (
      this.actions.length > 0 && !this.object.isWorking && this.actions.every(({ isChecked }) => isChecked)
    );
  }

  get isUnchecked(): boolean {
    return this.errors.length > 0 && this.actions.some(({ isChecked }) => !isChecked);
  }

  /** Carries out the move. A retry leaves out the parts that are done. */
  confirm(): Run<void> {
    if (!this.confirmation?.isRunning) this.confirmation = toTheEnd(this, () => this.carryOut());

    return this.confirmation;
  }

  /** Cancels the move, and clears its errors. */
  reset(): void {
    this.contextChangeAction?.withdraw();
    this.dateChangeAction = this.contextChangeAction = null;
    this.isDraft = false;
    this.errors = [];
    this.board.objects.setMoving(this.object, false);
  }

  private *moveJob(
    day: Day,
    row: Maybe<BoardRow>,
    isDraft: boolean,
    leaving: Maybe<BoardRow>,
  ): Flow<boolean> {
    const { object, plan } = this;
    const left = object.requirementOf(leaving);
    object.reset();

    if (isCrewRow(row)) {
      const requirement = yield* this.findRequirementFor(row, left);
      if (!requirement || !isHeldBy(holderOf(requirement), row)) {
        const holder = requirement === left ? null : requirement?.resource;
        const displaced = holder && canWork(holder) ? holder : null;
        this.contextChangeAction = new CrewChangeAction(plan, row, requirement, day, displaced);
      }
    }
    if (day !== (plan.startOn ?? day))
      this.dateChangeAction = new DateChangeAction(plan, day, this.contextChangeAction?.requirement?.id);

    return yield* this.stage(isDraft);
  }

  private *unassign(row: CrewRow): Flow {
    this.object.reset();

    const requirement = this.object.requirementOf(row);
    if (!requirement) return;

    this.contextChangeAction = new CrewChangeAction(this.plan, null, requirement, null);
    yield* this.stage(false);
  }

  private *stage(isDraft: boolean): Flow<boolean> {
    const { actions } = this;
    if (actions.length === 0) return true;

    this.isDraft = isDraft;
    this.board.objects.setMoving(this.object, true);

    yield* this.keepingErrors(function* () {
      if (isDraft) yield* all(actions.map((action) => spawn(this, () => action.checkFeasibility())));
      else for (const action of actions) yield* action.checkFeasibility();
    });

    const isFeasible = actions.every((action) => action.isFeasible);
    if (isFeasible && !isDraft) this.onConfirmTask.start();
    if (!isFeasible && this.isDestroyed) {
      this.tellOnceGone(this.objections);
      this.reset();
    }

    return isFeasible;
  }

  /**
   * Finds the requirement that the row's person or machine will fill. If no open one is loaded, this loads them again. Otherwise
   * it would add a new one, or take a colleague's.
   */
  private *findRequirementFor(
    row: CrewRow,
    left: Maybe<AssignableRequirement>,
  ): Flow<AssignableRequirement | null> {
    const found = requirementFor(this.object.requirements, row, left);
    if (found && (!found.isAssigned || found === left || isHeldBy(holderOf(found), row))) return found;

    yield* this.board.requirements.reloadForPlans([this.plan.id]);
    return requirementFor(this.object.requirements, row, left);
  }

  private *carryOut(): Flow {
    try {
      yield* this.keepingErrors(function* () {
        if (this.isDraft && (yield* this.findNewObjections())) {
          this.tellOnceGone(this.objections);
          return;
        }

        for (const action of this.actions) yield* action.change();

        yield* followUp(this, () => this.board.plans.reloadPlans([this.plan.id]));
        this.reset();
      });
    } finally {
      if (this.isDestroyed) this.reset();
    }
  }

  /** Checks a draft again, because its people may have been booked meanwhile. Returns true if there are new objections. */
  private *findNewObjections(): Flow<boolean> {
    const agreedTo = this.objections;
    for (const action of this.actions) yield* action.checkFeasibility();

    return this.objections.some((objection) => !agreedTo.includes(objection));
  }
}
