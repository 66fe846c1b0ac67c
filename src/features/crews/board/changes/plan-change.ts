import { type ErrorObject, errorObjectsOf, ServerError } from '@core/errors/server-error';
import { tracked } from '@core/reactive/tracked';
import type { Flow } from '@core/tasks/run';
import { BoardPart } from '@core/views/board-part';
import type { CrewPlan } from '@features/crews/crew-plans/crew-plan-filters';
import { FlashMessages } from '@platform/flash/flash-messages';
import type { CrewBoard } from '../board';
import type { BoardPlanObject } from './board-plan-object';

/** A change that is planned for a plan, and the reasons if it was refused. The card shows both, with the ways to go on. */
export abstract class PlanChange extends BoardPart<CrewBoard> {
  /** Why the last try failed. Cleared by the next try, or when the user gives up. */
  @tracked accessor errors: readonly ErrorObject[] = [];

  abstract readonly headings: readonly string[];
  abstract readonly isWorking: boolean;

  constructor(
    board: CrewBoard,
    protected readonly object: BoardPlanObject,
  ) {
    super(board);
  }

  get plan(): CrewPlan {
    return this.object.jobProductionPlan;
  }

  protected *keepingErrors(work: (this: this) => Flow): Flow {
    this.errors = [];

    try {
      yield* work.call(this);
    } catch (failure) {
      if (!(failure instanceof ServerError)) throw failure;
      this.errors = errorObjectsOf(failure);
      this.tellOnceGone(this.errors.map(({ detail }) => detail));
    }
  }

  protected tellOnceGone(reasons: readonly string[]): void {
    if (this.isDestroyed) tellWhyRefused(this.plan, this.headings, reasons);
  }
}

/** Says in a notice why a change was not made. Call it when the user has left the board, and so cannot see the card. */
export function tellWhyRefused(plan: CrewPlan, changes: readonly string[], reasons: readonly string[]): void {
  const label = `${plan.label}: ${changes.join(', ')}`;
  for (const reason of reasons) plan.use(FlashMessages).warning(reason, { label });
}
