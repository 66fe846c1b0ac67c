import { cachedList } from '@core/reactive/cached';
import { tracked } from '@core/reactive/tracked';
import { BoardPart } from '@core/views/board-part';
import { Store } from '@data/store/store';
import type { CrewPlan } from '@features/crews/crew-plans/crew-plan-filters';
import type { Day } from '@lib/dates/day';
import { sortBy } from '@lib/lists/sort-by';
import { plansOf } from '@records/crew-assignment/plans-of';
import type { AssignableRequirement } from '@records/crew-assignment/requirements';
import type { CrewBoard } from '../board';
import { holderOf } from '../changes/plan-requirements';
import { type BoardRow, contextIdOf, isCrewRow, isHeldBy, isProjectRow } from '../rows/row-rules';

const FOLDER = 'crew-assignment-only';

/** Knows which plans each cell shows. A cell looks them up by one id, so a board with many rows redraws quickly. */
export class BoardCells extends BoardPart<CrewBoard> {
  /** False at first, because a busy day has many plans without a foreman. They would push the rows out of view. */
  @tracked accessor isShowingAllUnassigned = false;

  /** The strays of all plans. Each plan caches its own, because a page of crews changes only a few plans. */
  @cachedList private get strays(): readonly AssignableRequirement[] {
    const { objects, plans } = this.board;

    return [...plans.filtered].flatMap((plan) => objects.of(plan).strays);
  }

  /** Returns the plans of a cell. A plan that is being moved shows in its new cell, also if a filter would hide it. */
  plansIn(row: BoardRow, day: Day): CrewPlan[] {
    const settled = this.shownAndUnmoved(this.savedPlansIn(row, day));
    const arriving = this.board.objects.moving
      .filter((object) => object.effectiveStartOn === day && object.isVisibleIn(row))
      .map(({ jobProductionPlan }) => jobProductionPlan);

    return inOrder([...settled, ...arriving]);
  }

  /** Returns the plans that drafts would move out of this cell. So the dispatcher sees who would become free. */
  draftedFrom(row: BoardRow, day: Day): CrewPlan[] {
    const drafts = this.board.objects.drafts.map(({ plan }) => plan);
    if (drafts.length === 0) return [];

    const here = this.plansIn(row, day);
    return this.savedPlansIn(row, day).filter((plan) => drafts.includes(plan) && !here.includes(plan));
  }

  /**
   * The plans of a day that belong to no row yet, or still lack a person or machine of the kind that the board shows. Plans that
   * are being moved here come first, because the user may have to confirm the move. A plan that is being moved into a row
   * shows in that row instead.
   */
  unassignedOn(day: Day): CrewPlan[] {
    const { objects } = this.board;
    const plans = this.use(Store).peek(`${FOLDER}.date`, day)?.jobProductionPlans ?? [];
    const settled = this.shownAndUnmoved(plans).filter(({ startOn }) => startOn === day);
    const arriving = objects.moving
      .filter(({ effectiveStartOn, move }) => effectiveStartOn === day && !move.contextChangeAction)
      .map(({ jobProductionPlan }) => jobProductionPlan);

    return [...inOrder(arriving), ...inOrder(settled)].filter((plan) => objects.of(plan).isUnassigned);
  }

  private savedPlansIn(row: BoardRow, day: Day): CrewPlan[] {
    const store = this.use(Store);
    const id = contextIdOf(row, day);

    if (isCrewRow(row)) {
      const requirements: readonly AssignableRequirement[] =
        (row.crewType === 'labor'
          ? store.peek(`${FOLDER}.labor-requirement-date-context`, id)?.laborRequirements
          : store.peek(`${FOLDER}.equipment-requirement-date-context`, id)?.equipmentRequirements) ?? [];

      // Leaves out requirements whose plan was moved to another day after they were loaded. Those with a time of their own stay.
      return plansOf([
        ...requirements.filter(
          ({ startAt, jobProductionPlan }) => startAt ?? jobProductionPlan?.startOn === day,
        ),
        ...this.strays.filter(
          (each) => each.jobProductionPlan?.startOn === day && isHeldBy(holderOf(each), row),
        ),
      ]);
    }

    const type = isProjectRow(row) ? 'project' : 'material-site';
    const plans = store.peek(`${FOLDER}.${type}-date-context`, id)?.jobProductionPlans ?? [];

    return plans.filter(({ startOn }) => startOn === day);
  }

  private shownAndUnmoved(plans: readonly CrewPlan[]): CrewPlan[] {
    const { plans: loaded, objects } = this.board;

    return plans.filter(
      (plan) =>
        loaded.filtered.has(plan) &&
        !objects.moving.some(({ jobProductionPlan }) => jobProductionPlan === plan),
    );
  }
}

function inOrder(plans: readonly CrewPlan[]): CrewPlan[] {
  return plans.length > 1 ? sortBy([...new Set(plans)], 'startAt', 'label') : [...plans];
}
