import { cached } from '@core/reactive/cached';
import { tracked } from '@core/reactive/tracked';
import { BoardPart } from '@core/views/board-part';
import type { CrewPlan } from '@features/crews/crew-plans/crew-plan-filters';
import { toggled } from '@lib/lists/membership';
import type { CrewBoard } from '../board';

/** The plans that the user has selected, to change them together. */
export class PlanSelection extends BoardPart<CrewBoard> {
  @tracked accessor isSelecting = false;
  @tracked private accessor selectedIds: readonly string[] = [];

  /** Leaves out plans that a filter hides. The user must see what will change. */
  @cached get plans(): readonly CrewPlan[] {
    const ids = new Set(this.selectedIds);

    return [...this.board.plans.filtered].filter(({ id }) => ids.has(id));
  }

  isSelected({ id }: CrewPlan): boolean {
    return this.selectedIds.includes(id);
  }

  toggle({ id }: CrewPlan): void {
    this.isSelecting = true;
    this.selectedIds = toggled(this.selectedIds, id);
  }

  readonly toggleSelecting = (): void => {
    this.isSelecting = !this.isSelecting;
    this.selectedIds = [];
  };
}
