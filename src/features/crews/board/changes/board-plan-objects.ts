import { tracked } from '@core/reactive/tracked';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { BoardPart } from '@core/views/board-part';
import { toTheEnd } from '@data/persistence/to-the-end';
import type { CrewPlan } from '@features/crews/crew-plans/crew-plan-filters';
import { without } from '@lib/lists/membership';
import type { CrewBoard } from '../board';
import { BoardPlanObject } from './board-plan-object';
import type { PlanMove } from './plan-move';

/** The state of each plan on this board. Its cards, cells and dialogs share it. */
export class BoardPlanObjects extends BoardPart<CrewBoard> {
  /** The plans that are being moved. They show in their new cell, not where their record says. */
  @tracked accessor moving: readonly BoardPlanObject[] = [];

  private readonly byPlan = new WeakMap<CrewPlan, BoardPlanObject>();

  of(plan: CrewPlan): BoardPlanObject {
    const object = this.byPlan.get(plan) ?? new BoardPlanObject(this.board, plan);
    this.byPlan.set(plan, object);

    return object;
  }

  get drafts(): PlanMove[] {
    return this.moving.map(({ move }) => move).filter(({ isDraft }) => isDraft);
  }

  /**
   * Commits the drafts one by one, so that each is checked against the earlier ones. This goes on if the user leaves the board.
   */
  readonly commitDraftsTask = task(this, { policy: 'drop' }, function* (): Flow {
    const { drafts } = this;

    yield* toTheEnd(this, function* () {
      for (const draft of drafts) yield* draft.confirm();
    });
  });

  setMoving(object: BoardPlanObject, isMoving: boolean): void {
    if (this.moving.includes(object) === isMoving) return;

    this.moving = isMoving ? [...this.moving, object] : without(this.moving, object);
  }
}
