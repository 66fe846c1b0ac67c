import { BoardPart } from '@core/views/board-part';
import { Store } from '@data/store/store';
import { lineupLabel } from '@features/plans/lineups/offered-lineups';
import type { ListedLineup } from '@features/plans/lineups/records/lineup-list';
import { TEMPLATE_PLAN } from '@features/plans/templates/job-production-plan-templates-loader';
import type { Day } from '@lib/dates/day';
import { formatDay } from '@lib/dates/format-in-zone';
import { joinPresent } from '@lib/text/join';
import type { Drop } from '@ui/drag/drop';
import type { Board } from '../board';
import { isMovable } from '../moves/plan-moves';
import { BOARD_PLAN } from '../plans/board-query';
import type { BoardPlan } from '../records/schedule';
import { type Cargo, planIdsIn, plansIn } from './cargo';

/** Returns what a drop on a day or on a lineup can do. */
export class BoardDrops extends BoardPart<Board> {
  /** If the user drags a selected card, the whole selection comes along. */
  cargoOf(plan: BoardPlan): Cargo {
    const { plans } = this.board;

    return plans.isSelected(plan)
      ? { kind: 'selection', plans: plans.selectedPlansForBulkChange }
      : { kind: 'plan', plan };
  }

  onDay(cargo: Cargo, day: Day): Drop[] {
    const { moves, copies } = this.board;
    const name = nameOf(day);
    const stay = { label: `Stays on ${name}` };

    if (cargo.kind === 'lineup') {
      const perform = () => copies.duplicateLineupWithPlansTask.start(cargo.lineup, day);

      return [this.dayOf(cargo.lineup) === day ? stay : { label: `Copy to ${name}`, perform }];
    }

    const ids = planIdsIn(cargo);
    const copy = {
      label: `Copy to ${name}`,
      perform: () => copies.duplicateMultiPlansToDayTask.start(ids, day),
    };
    const copyToNewLineup: Drop = {
      label: 'Copy to a new lineup',
      perform: () => copies.onDropDuplicateAndAddToLineupTask.start(null, ids, day),
      shortcut: { icon: 'lineup', key: 'l' },
    };
    const shortcuts: Drop[] = [{ ...copy, shortcut: { icon: 'copy', key: 'c' } }, copyToNewLineup];

    if (isFrom(day, cargo)) return [stay, ...shortcuts];
    if (cargo.kind !== 'plan') return [copy, copyToNewLineup];
    if (!isMovable(cargo.plan))
      return [{ label: joinPresent(['A', cargo.plan.status, 'plan can only be copied']) }, ...shortcuts];

    return [
      { label: `Move to ${name}`, perform: () => moves.movePlanTask.start(cargo.plan, day) },
      ...shortcuts,
    ];
  }

  /** Plans of the same day or night join the lineup, wherever on it they are dropped. */
  onLineup(cargo: Cargo, lineup: ListedLineup): Drop[] {
    const ids = planIdsIn(cargo);
    if (!this.isTakenBy(lineup, cargo) || !this.isOfSameCustomer(cargo, lineup)) return [];

    if (ids.every((id) => lineup.lineupJobProductionPlanPlanIds.includes(id)))
      // The day around the lineup would move work that starts after midnight a day ahead.
      return isFrom(this.dayOf(lineup), cargo) ? [] : [{ label: `Stays on ${lineupLabel(lineup)}` }];

    const perform = () => this.board.lineups.onDropLineupTask.start(lineup, ids);
    return [{ label: `Place on ${lineupLabel(lineup)}`, perform }];
  }

  /**
   * Plans of other days are copied onto the lineup, but only if they are dropped on its heading. A drop among its cards moves a
   * plan to that day.
   */
  onLineupHeading(cargo: Cargo, lineup: ListedLineup): Drop[] {
    const day = this.dayOf(lineup);
    if (cargo.kind === 'lineup' || this.isTakenBy(lineup, cargo)) return [];
    if (!this.isOfSameCustomer(cargo, lineup)) return [];

    const perform = () =>
      this.board.copies.onDropDuplicateAndAddToLineupTask.start(lineup, planIdsIn(cargo), day);
    return [{ label: `Copy onto ${lineupLabel(lineup)} on ${nameOf(day)}`, perform }];
  }

  private isTakenBy(lineup: ListedLineup, cargo: Cargo): boolean {
    const plans = plansIn(cargo);

    return plans.length > 0 && plans.every((plan) => this.board.lineups.takes(lineup, plan));
  }

  /** A lineup has one customer's plans. On a branch's board, the lineups of several customers may have the same name. */
  private isOfSameCustomer(cargo: Cargo, { customerId }: ListedLineup): boolean {
    const type = cargo.kind === 'templates' ? TEMPLATE_PLAN : BOARD_PLAN;

    return planIdsIn(cargo).every((id) => this.use(Store).peek(type, id)?.customerId === customerId);
  }

  private dayOf(lineup: ListedLineup): Day {
    return this.board.lineups.valuesOf(lineup).date;
  }
}

/** Returns true if all dragged plans are on that day. */
function isFrom(day: Day, cargo: Cargo): boolean {
  const plans = plansIn(cargo);

  return plans.length > 0 && plans.every(({ startOn }) => startOn === day);
}

function nameOf(day: Day): string {
  return formatDay(day, 'dddd, MMM D');
}
