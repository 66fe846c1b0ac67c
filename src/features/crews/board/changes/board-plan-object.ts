import { cached, cachedList } from '@core/reactive/cached';
import { tracked } from '@core/reactive/tracked';
import type { RecordOf } from '@core/store/record-types';
import { BoardPart } from '@core/views/board-part';
import type { CrewPlan } from '@features/crews/crew-plans/crew-plan-filters';
import type { Day } from '@lib/dates/day';
import { canWork } from '@lib/hauling/who-can-work';
import type { Maybe } from '@lib/values/presence';
import type { AssignableRequirement } from '@records/crew-assignment/requirements';
import { compareShallow } from 'mobx';
import type { CrewBoard } from '../board';
import { type BoardRow, isCrewRow, isHeldBy, isProjectRow } from '../rows/row-rules';
import { PlanCopy } from './plan-copy';
import { PlanMove } from './plan-move';
import { holderOf, requirementsOf } from './plan-requirements';

type Shift = RecordOf<'crew-assignment-only.job-schedule-shift'>;

/** A plan on the board: its shifts and crew, its present cell, and a move or a copy that waits for the user. */
export class BoardPlanObject extends BoardPart<CrewBoard> {
  @tracked accessor uncancelledShifts: readonly Shift[] = [];

  readonly move: PlanMove = new PlanMove(this.board, this);
  readonly copy: PlanCopy = new PlanCopy(this.board, this);

  constructor(
    board: CrewBoard,
    readonly jobProductionPlan: CrewPlan,
  ) {
    super(board);
    this.move.setUp();
  }

  get isWorking(): boolean {
    return this.move.isWorking || this.copy.isWorking;
  }

  get effectiveStartOn(): Maybe<Day> {
    return this.move.dateChangeAction?.newStartOn ?? this.jobProductionPlan.startOn;
  }

  get requirements(): AssignableRequirement[] {
    return requirementsOf(this.jobProductionPlan);
  }

  /**
   * Filled requirements that are missing from their plan's day, because it has no time yet or was moved after they were loaded.
   */
  @cachedList get strays(): readonly AssignableRequirement[] {
    const { startOn } = this.jobProductionPlan;

    return this.requirements.filter(
      // Reads `startOnEffective` last, because it takes long to work out.
      (each) =>
        each.isAssigned && !each.startAt && (!each.startAtEffective || each.startOnEffective !== startOn),
    );
  }

  /** True if no visible row has the plan, or if it still needs a person or machine of this kind. */
  @cached get isUnassigned(): boolean {
    const { board, jobProductionPlan: plan } = this;
    const { context, crewType } = board.screen;
    if (context === 'project') return !plan.projectId;
    if (context === 'material-site') return plan.materialSites.length === 0;

    const chosen: readonly AssignableRequirement[] =
      crewType === 'equipment' ? plan.equipmentRequirements : plan.laborRequirements;
    const wanted = chosen.filter(({ classificationId }) =>
      board.rows.selectedClassificationIds.includes(classificationId ?? ''),
    );

    // A plan without any crew still needs people, but not every plan needs machines.
    return chosen.length === 0
      ? crewType === 'labor' && board.requirements.hasAssigned
      : wanted.some(
          (each) =>
            !each.isAssigned ||
            (each.resource && !canWork(each.resource)) ||
            // Leaves out machines: most belong to the branch, and so have no row.
            (crewType === 'labor' && !board.rows.hasRowFor(each)),
        );
  }

  /** Returns the requirement that the row's person or machine fills on this plan. */
  requirementOf(row: Maybe<BoardRow>): AssignableRequirement | undefined {
    if (!isCrewRow(row)) return undefined;

    return this.requirements.find((requirement) => isHeldBy(holderOf(requirement), row));
  }

  /** Returns true if the plan shows in that row while it is being moved. */
  isVisibleIn(row: BoardRow): boolean {
    const { projectId, materialSites } = this.jobProductionPlan;
    if (!isCrewRow(row))
      return isProjectRow(row) ? projectId === row.id : materialSites.some(({ id }) => id === row.id);

    const change = this.move.contextChangeAction;
    // A person who is being taken off keeps the card until that is saved, because the card may have to ask first.
    if (change && !change.newCrew) return !!change.requirement && isHeldBy(change.requirement, row);

    const joining = change?.newCrew;
    return (joining?.id === row.id && joining.crewType === row.crewType) || !!this.requirementOf(row);
  }

  setShifts(shifts: readonly Shift[]): void {
    const uncancelled = shifts.filter(({ isNotCancelled }) => isNotCancelled);

    if (!compareShallow(uncancelled, this.uncancelledShifts)) this.uncancelledShifts = uncancelled;
  }

  /** Cancels the planned move or copy, and clears its errors. */
  readonly reset = (): void => {
    this.move.reset();
    this.copy.reset();
  };
}
