import { tracked } from '@core/reactive/tracked';
import { ViewState } from '@core/views/view-state';
import type { ListedLineup } from '@features/plans/lineups/records/lineup-list';
import { addDays, type Day } from '@lib/dates/day';
import { formatDay } from '@lib/dates/format-in-zone';
import type { BoardCopies } from '../copies/board-copies';
import { isMovable, type PlanMoves } from '../moves/plan-moves';
import type { BoardPlan } from '../records/schedule';

/** One plan is moved; selected plans, templates and lineups are copied. */
export type Cargo =
  | { kind: 'plan'; plan: BoardPlan }
  | { kind: 'selection'; plans: readonly BoardPlan[] }
  | { kind: 'templates'; ids: readonly string[] }
  | { kind: 'lineup'; lineup: ListedLineup };

/** A day as a whole, one of the two strips that it offers during a drag, or one of its lineups. */
export interface DropTarget {
  day: Day;
  zone: 'day' | 'copy' | 'new-lineup' | ListedLineup;
}

function plansIn(cargo: Cargo): readonly BoardPlan[] {
  if (cargo.kind === 'plan') return [cargo.plan];

  return cargo.kind === 'selection' ? cargo.plans : [];
}

export function idsIn(cargo: Cargo): readonly string[] {
  if (cargo.kind === 'lineup') return [cargo.lineup.id];

  return cargo.kind === 'templates' ? cargo.ids : plansIn(cargo).map(({ id }) => id);
}

/** What is being carried, by the mouse or by the keys, where it is, and what dropping it does. */
export class BoardDrag extends ViewState<{ moves: PlanMoves; copies: BoardCopies }> {
  @tracked accessor cargo: Cargo | null = null;
  @tracked accessor target: DropTarget | null = null;
  @tracked accessor isByKeyboard = false;

  /** A card is made anew on its new day, and this one takes the focus along. */
  planIdToFocus: string | null = null;

  /** What a drop would do here, to be shown and read aloud. */
  get announcement(): string {
    const { cargo, target } = this;
    if (!cargo || !target) return '';

    const { zone } = target;
    const day = formatDay(target.day, 'dddd, MMM D');
    const isMoved = cargo.kind === 'plan' && isMovable(cargo.plan);

    if (this.isByKeyboard) {
      return `${day}. Arrows choose a day, ${isMoved ? 'Enter moves, C copies' : 'Enter copies'}, Escape cancels.`;
    }
    if (zone === 'new-lineup') return `Copy to a new lineup on ${day}`;
    if (typeof zone === 'object')
      return this.isFrom(target.day) ? 'Place on this lineup' : `Copy onto this lineup on ${day}`;
    if (zone === 'copy' || cargo.kind !== 'plan') return `Copy to ${day}`;

    return isMoved
      ? `Move to ${day}, or drop on an icon above it to copy`
      : `Drop on an icon above ${day} to copy`;
  }

  /** Dragging a selected card takes the whole selection along. */
  cargoOf(plan: BoardPlan): Cargo {
    const { plans } = this.props.moves.props;

    return plans.isSelected(plan)
      ? { kind: 'selection', plans: plans.selectedPlansForBulkChange }
      : { kind: 'plan', plan };
  }

  /** Whether all the carried plans stand on that day, and so can join a lineup of it without being copied. */
  isFrom(day: Day): boolean {
    const plans = this.cargo ? plansIn(this.cargo) : [];

    return plans.length > 0 && plans.every(({ startOn }) => startOn === day);
  }

  pickUp(cargo: Cargo, keyboardDay?: Day): void {
    this.planIdToFocus = keyboardDay && cargo.kind === 'plan' ? cargo.plan.id : null;
    this.isByKeyboard = !!keyboardDay;
    this.cargo = cargo;
    this.target = keyboardDay ? { day: keyboardDay, zone: 'day' } : null;
  }

  hover(target: DropTarget | null): void {
    if (target?.day !== this.target?.day || target?.zone !== this.target?.zone) this.target = target;
  }

  step(days: number): void {
    const day = this.target && addDays(this.target.day, days);

    if (day && this.props.moves.props.plans.days.includes(day)) this.hover({ day, zone: 'day' });
  }

  readonly cancel = (): void => {
    this.cargo = this.target = null;
    this.isByKeyboard = false;
  };

  drop({ day, zone }: DropTarget): void {
    const { moves, copies } = this.props;
    const { lineups } = copies.props;
    const { cargo } = this;
    const isOwnDay =
      cargo?.kind === 'lineup' ? lineups.valuesOf(cargo.lineup).date === day : this.isFrom(day);

    this.cancel();
    if (!cargo) return;

    const ids = idsIn(cargo);

    // Putting something back where it was taken from copies nothing.
    if (zone === 'day' && cargo.kind === 'plan') moves.movePlanTask.start(cargo.plan, day);
    else if (zone === 'day' && isOwnDay) return;
    else if (cargo.kind === 'lineup') copies.duplicateLineupWithPlansTask.start(cargo.lineup, day);
    else if (zone === 'day' || zone === 'copy') copies.duplicateMultiPlansToDayTask.start(ids, day);
    else if (zone === 'new-lineup') copies.onDropDuplicateAndAddToLineupTask.start(null, ids, day);
    else if (isOwnDay) lineups.onDropLineupTask.start(zone, ids);
    else copies.onDropDuplicateAndAddToLineupTask.start(zone, ids, day);
  }
}
