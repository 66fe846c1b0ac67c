import { type ErrorObject, errorObjectsOf, ServerError } from '@core/errors/server-error';
import { tracked } from '@core/reactive/tracked';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { spawn } from '@core/tasks/spawn';
import { task } from '@core/tasks/task';
import { all } from '@core/tasks/waits';
import { BoardPart } from '@core/views/board-part';
import { trySave } from '@data/persistence/try-save';
import { Store } from '@data/store/store';
import type { CrewPlan } from '@features/crews/crew-plans/crew-plan-filters';
import type { Day } from '@lib/dates/day';
import { arraysEqual } from '@lib/lists/membership';
import { compact, type Maybe } from '@lib/values/presence';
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

  constructor(
    board: CrewBoard,
    readonly jobProductionPlan: CrewPlan,
  ) {
    super(board);
  }

  /**
   * To a day, and where a row's resource is given, onto its requirement, or in place of the one who is `leaving`.
   * Answers whether nobody objects.
   */
  readonly moveJobTask = task(
    this,
    { policy: 'restartable' },
    function* (day: Day, row: Maybe<BoardRow>, isDraft: boolean, leaving?: Maybe<CrewRow>): Flow<boolean> {
      const left = leaving && this.requirementOf(leaving);
      this.reset();

      const plan = this.jobProductionPlan;
      if (isCrewRow(row)) {
        const requirement = left ?? (yield* this.findRequirementFor(row));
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

  /** Carries out what is planned. What has been done of it is not done again after a failure. */
  readonly onConfirmTask = task(this, { policy: 'drop' }, function* (): Flow {
    yield* this.keepingErrors(function* () {
      if (this.isDraft && (yield* this.findNewObjections())) return;

      for (const action of this.actions) yield* action.change();

      yield* followUp(this, () => this.board.plans.reloadPlans([this.jobProductionPlan.id]));
      this.reset();
    });
  });

  /** Where the row is a person or a machine, the copy gets them. Otherwise it keeps the crew. */
  readonly duplicatePlanTask = task(
    this,
    { policy: 'enqueue' },
    function* (day: Day, row: Maybe<BoardRow>): Flow {
      const crew = isCrewRow(row) ? row : null;

      this.reset();
      this.duplicationAction = new DuplicationAction(
        this.jobProductionPlan,
        day,
        crew,
        crew && requirementFor(this.requirements, crew),
      );
      yield* this.tryCopy();
    },
  );

  /** Once more, without the people who are booked on that day. */
  readonly retryCopyTask = task(this, { policy: 'drop' }, function* (): Flow {
    yield* this.tryCopy();
  });

  /** Answers the days that were refused. The others have their copies. */
  readonly duplicateMultipleDaysTask = task(
    this,
    { policy: 'drop' },
    function* (days: readonly Day[], skipsOverlapping: boolean, startTime: string | null): Flow<Day[]> {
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

      yield* followUp(this, () => this.showCopies(copyIds, startTime));
      return failures.map(({ day }) => day);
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

  get isWorking(): boolean {
    const tasks = [
      this.moveJobTask,
      this.unassignTask,
      this.onConfirmTask,
      this.duplicatePlanTask,
      this.retryCopyTask,
    ];

    return tasks.some(({ isRunning }) => isRunning);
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

    const joining = this.contextChangeAction?.newCrew;
    return (joining?.id === row.id && joining.crewType === row.crewType) || !!this.requirementOf(row);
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

  /** An open one may not have loaded yet, and must not be passed over for a new one. */
  private *findRequirementFor(row: CrewRow): Flow<AssignableRequirement | null> {
    const held = requirementFor(this.requirements, row);
    if (held) return held;

    yield* this.board.requirements.reloadForPlans([this.jobProductionPlan.id]);
    return requirementFor(this.requirements, row);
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

      // Its crew may have changed since it was loaded.
      yield* followUp(this, () => this.board.plans.reloadPlans([copyId]));
    });
  }

  /** The card shows them, beside the ways to go on. */
  private *keepingErrors(work: (this: this) => Flow): Flow {
    this.errors = [];

    try {
      yield* work.call(this);
    } catch (failure) {
      if (!(failure instanceof ServerError)) throw failure;
      this.errors = errorObjectsOf(failure);
    }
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
