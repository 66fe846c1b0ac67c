import { type ErrorObject, errorObjectsOf, ServerError } from '@core/errors/server-error';
import { tracked } from '@core/reactive/tracked';
import type { RecordOf } from '@core/store/record-types';
import type { Flow, Run } from '@core/tasks/run';
import { spawn } from '@core/tasks/spawn';
import { task } from '@core/tasks/task';
import { all } from '@core/tasks/waits';
import { BoardPart } from '@core/views/board-part';
import { toTheEnd } from '@data/persistence/to-the-end';
import { trySave } from '@data/persistence/try-save';
import { Store } from '@data/store/store';
import type { CrewPlan } from '@features/crews/crew-plans/crew-plan-filters';
import type { Day } from '@lib/dates/day';
import { formatDay } from '@lib/dates/format-in-zone';
import { arraysEqual } from '@lib/lists/membership';
import { compact, type Maybe } from '@lib/values/presence';
import { FlashMessages } from '@platform/flash/flash-messages';
import type { AssignableRequirement } from '@records/crew-assignment/requirements';
import { followUp } from '@ui/forms/follow-up';
import type { CrewBoard } from '../board';
import { type BoardRow, type CrewRow, isCrewRow, isHeldBy } from '../rows/row-rules';
import type { ChangeAction } from './change-action';
import { CrewChangeAction } from './crew-change-action';
import { DateChangeAction } from './date-change-action';
import { copyPlan, DuplicationAction } from './duplication-action';
import { holderOf, requirementFor, requirementsOf } from './plan-requirements';

type Shift = RecordOf<'crew-assignment-only.job-schedule-shift'>;

interface DayErrors {
  day: Day;
  errors: readonly ErrorObject[];
}

const detailsOf = (errors: readonly ErrorObject[]) => errors.map(({ detail }) => detail);

/**
 * One plan's state on the board: the move that is planned for it, and what came of it.
 * A move that costs nobody their place is carried out at once. Any other waits on the card until the user agrees,
 * and so does every move in draft mode.
 */
export class BoardPlanObject extends BoardPart<CrewBoard> {
  @tracked accessor uncancelledShifts: readonly Shift[] = [];
  @tracked accessor isDraft = false;
  /** Why the last try failed, until the next one or until the user gives up. */
  @tracked accessor errors: readonly ErrorObject[] = [];
  @tracked accessor multiDayDuplicationErrors: readonly DayErrors[] = [];
  @tracked private accessor dateChangeAction: DateChangeAction | null = null;
  @tracked private accessor contextChangeAction: CrewChangeAction | null = null;
  @tracked private accessor duplicationAction: DuplicationAction | null = null;
  @tracked private accessor confirmation: Run<void> | null = null;

  constructor(
    board: CrewBoard,
    readonly jobProductionPlan: CrewPlan,
  ) {
    super(board);
    // The requirement outlives the board, and must not keep whom an uncommitted move would have put there.
    this.onDestroy(() => this.contextChangeAction?.withdraw());
  }

  /**
   * To a day, and where a row's resource is given, onto its requirement. It may come from another row, whose resource
   * is `leaving`. Answers whether nobody objects.
   */
  readonly moveJobTask = task(
    this,
    { policy: 'restartable' },
    function* (day: Day, row: Maybe<BoardRow>, isDraft: boolean, leaving?: Maybe<BoardRow>): Flow<boolean> {
      const left = this.placeOf(leaving);
      this.reset();

      const plan = this.jobProductionPlan;
      if (isCrewRow(row)) {
        const requirement = yield* this.findRequirementFor(row, left);
        if (!requirement || !isHeldBy(holderOf(requirement), row))
          this.contextChangeAction = new CrewChangeAction(plan, row, requirement, day);
      }
      if (day !== (plan.startOn ?? day))
        this.dateChangeAction = new DateChangeAction(plan, day, this.contextChangeAction?.requirement?.id);

      return yield* this.stage(isDraft);
    },
  );

  /** Takes the row's person or machine off the plan. */
  readonly unassignTask = task(this, { policy: 'restartable' }, function* (row: CrewRow): Flow {
    this.reset();

    const requirement = this.requirementOf(row);
    if (!requirement) return;

    this.contextChangeAction = new CrewChangeAction(this.jobProductionPlan, null, requirement, null);
    yield* this.stage(false);
  });

  readonly onConfirmTask = task(this, { policy: 'drop' }, function* (): Flow {
    yield* this.confirm();
  });

  /** Where the row is a person or a machine, the copy gets them. Otherwise it keeps the crew. */
  readonly duplicatePlanTask = task(
    this,
    { policy: 'enqueue' },
    function* (day: Day, row: Maybe<BoardRow>, leaving?: Maybe<BoardRow>): Flow {
      const crew = isCrewRow(row) ? row : null;
      const left = this.placeOf(leaving);

      this.reset();
      this.duplicationAction = new DuplicationAction(
        this.jobProductionPlan,
        day,
        crew,
        crew && requirementFor(this.requirements, crew, left),
      );
      yield* toTheEnd(this, () => this.tryCopy());
    },
  );

  /** Once more, without the people who are booked on that day. */
  readonly retryCopyTask = task(this, { policy: 'drop' }, function* (): Flow {
    yield* toTheEnd(this, () => this.tryCopy());
  });

  /** Answers the days that were refused. The others have their copies. */
  readonly duplicateMultipleDaysTask = task(
    this,
    { policy: 'drop' },
    function* (days: readonly Day[], skipsOverlapping: boolean, startTime: string | null): Flow<Day[]> {
      return yield* toTheEnd(this, () => this.copyToDays(days, skipsOverlapping, startTime));
    },
  );

  get actions(): ChangeAction[] {
    return compact([this.dateChangeAction, this.contextChangeAction]);
  }

  get headings(): string[] {
    return compact([...this.actions, this.duplicationAction]).map(({ actionHeading }) => actionHeading);
  }

  get objections(): string[] {
    return this.actions.flatMap(({ objections }) => objections);
  }

  /** What agreeing does, in the words of its button. */
  get consentLabel(): string {
    if (this.errors.length > 0) return 'Try Again';

    if (this.actions.some((action) => action.isDoubleBooking)) return 'Book Them Twice';
    return this.dateChangeAction?.isFeasible === false ? 'Move It Anyway' : 'Manage Its Crew';
  }

  get isWorking(): boolean {
    const { moveJobTask, unassignTask, confirmation, duplicatePlanTask, retryCopyTask } = this;

    return [moveJobTask, unassignTask, confirmation, duplicatePlanTask, retryCopyTask].some(
      (work) => work?.isRunning,
    );
  }

  /** All is known that the user needs in order to agree. */
  get isAwaitingConsent(): boolean {
    return this.actions.length > 0 && !this.isWorking && this.actions.every(({ isChecked }) => isChecked);
  }

  get isCopyRefused(): boolean {
    return this.duplicationAction !== null && !this.isWorking;
  }

  get effectiveStartOn(): Maybe<Day> {
    return this.dateChangeAction?.newStartOn ?? this.jobProductionPlan.startOn;
  }

  get requirements(): AssignableRequirement[] {
    return requirementsOf(this.jobProductionPlan);
  }

  requirementOf(row: CrewRow): AssignableRequirement | undefined {
    return this.requirements.find((requirement) => isHeldBy(holderOf(requirement), row));
  }

  /** Whether a plan on its way belongs in that row. */
  isVisibleIn(row: BoardRow): boolean {
    const { projectId, materialSites } = this.jobProductionPlan;
    if (!isCrewRow(row))
      return row.modelName.endsWith('project')
        ? projectId === row.id
        : materialSites.some(({ id }) => id === row.id);

    const change = this.contextChangeAction;
    // Whoever is to be taken off keeps the card until then: it may have to ask.
    if (change && !change.newCrew) return !!change.requirement && isHeldBy(change.requirement, row);

    const joining = change?.newCrew;
    return (joining?.id === row.id && joining.crewType === row.crewType) || !!this.requirementOf(row);
  }

  /** Carries out what is planned. What has been done of it is not done again after a failure. */
  confirm(): Run<void> {
    if (!this.confirmation?.isRunning) this.confirmation = toTheEnd(this, () => this.carryOut());

    return this.confirmation;
  }

  setShifts(shifts: readonly Shift[]): void {
    const uncancelled = shifts.filter(({ isNotCancelled }) => isNotCancelled);

    if (!arraysEqual(uncancelled, this.uncancelledShifts)) this.uncancelledShifts = uncancelled;
  }

  /** Forgets what was planned, and what came of it. */
  readonly reset = (): void => {
    this.contextChangeAction?.withdraw();
    this.dateChangeAction = this.contextChangeAction = this.duplicationAction = null;
    this.isDraft = false;
    this.errors = [];
    this.multiDayDuplicationErrors = [];
    this.board.objects.setMoving(this, false);
  };

  private *stage(isDraft: boolean): Flow<boolean> {
    const { actions } = this;
    if (actions.length === 0) return true;

    this.isDraft = isDraft;
    this.board.objects.setMoving(this, true);

    yield* this.keepingErrors(function* () {
      if (isDraft) yield* all(actions.map((action) => spawn(this, () => action.checkFeasibility())));
      else for (const action of actions) yield* action.checkFeasibility();
    });

    const isFeasible = actions.every((action) => action.isFeasible);
    if (isFeasible && !isDraft) this.onConfirmTask.start();

    return isFeasible;
  }

  /** An open one may not have loaded yet, and must not be passed over for a new one or a colleague's. */
  private *findRequirementFor(
    row: CrewRow,
    left: Maybe<AssignableRequirement>,
  ): Flow<AssignableRequirement | null> {
    const found = requirementFor(this.requirements, row, left);
    if (found && (!found.isAssigned || found === left || isHeldBy(holderOf(found), row))) return found;

    yield* this.board.requirements.reloadForPlans([this.jobProductionPlan.id]);
    return requirementFor(this.requirements, row, left);
  }

  private placeOf(row: Maybe<BoardRow>): AssignableRequirement | undefined {
    return isCrewRow(row) ? this.requirementOf(row) : undefined;
  }

  private *carryOut(): Flow {
    try {
      yield* this.keepingErrors(function* () {
        if (this.isDraft && (yield* this.findNewObjections())) {
          this.tellOnceGone(this.headings, this.objections);
          return;
        }

        for (const action of this.actions) yield* action.change();

        yield* followUp(this, () => this.board.plans.reloadPlans([this.jobProductionPlan.id]));
        this.reset();
      });
    } finally {
      if (this.isDestroyed) this.reset();
    }
  }

  /** While a draft waited, its people may have been booked, by another draft too. Then the user has to agree again. */
  private *findNewObjections(): Flow<boolean> {
    const agreedTo = this.objections;
    for (const action of this.actions) yield* action.checkFeasibility();

    return this.objections.some((objection) => !agreedTo.includes(objection));
  }

  private *tryCopy(): Flow {
    const copy = this.duplicationAction;
    if (!copy) return;

    yield* this.keepingErrors(function* () {
      const copyId = yield* copy.change();
      this.duplicationAction = null;

      // The copy's crew may have changed since it was loaded.
      yield* followUp(this, () => this.board.plans.reloadPlans([copyId]));
    });
  }

  private *copyToDays(
    days: readonly Day[],
    skipsOverlapping: boolean,
    startTime: string | null,
  ): Flow<Day[]> {
    const copyIds: string[] = [];
    const failures: DayErrors[] = [];
    this.multiDayDuplicationErrors = [];

    for (const day of days) {
      try {
        copyIds.push(yield* copyPlan(this.jobProductionPlan, day, skipsOverlapping));
      } catch (failure) {
        failures.push({ day, errors: errorObjectsOf(failure) });
      }
    }
    this.multiDayDuplicationErrors = failures;
    for (const { day, errors } of failures)
      this.tellOnceGone([`Clone to ${formatDay(day)}`], detailsOf(errors));

    yield* followUp(this, () => this.showCopies(copyIds, startTime));
    return failures.map(({ day }) => day);
  }

  /** The card shows them, beside the ways to go on. */
  private *keepingErrors(work: (this: this) => Flow): Flow {
    this.errors = [];

    try {
      yield* work.call(this);
    } catch (failure) {
      if (!(failure instanceof ServerError)) throw failure;
      this.errors = errorObjectsOf(failure);
      this.tellOnceGone(this.headings, detailsOf(this.errors));
    }
  }

  /** Why a change was not made, when the card that would say so has gone with its board. */
  private tellOnceGone(changes: readonly string[], reasons: readonly string[]): void {
    if (!this.isDestroyed) return;

    const label = `${this.jobProductionPlan.label}: ${changes.join(', ')}`;
    for (const reason of reasons) this.use(FlashMessages).warning(reason, { label });
  }

  private *showCopies(ids: readonly string[], startTime: string | null): Flow {
    if (ids.length === 0) return;

    yield* this.board.plans.reloadPlans(ids);
    const copies = compact(
      ids.map((id) => this.use(Store).peek('crew-assignment-only.job-production-plan', id)),
    );
    if (!startTime) return;

    for (const copy of copies) yield* trySave(copy, { explicitJobSiteStartTime: startTime });
  }
}
