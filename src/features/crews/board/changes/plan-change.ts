import { type ErrorObject, errorObjectsOf, ServerError } from '@core/errors/server-error';
import { tracked } from '@core/reactive/tracked';
import type { Flow } from '@core/tasks/run';
import { BoardPart } from '@core/views/board-part';
import { tellIfLeft } from '@data/persistence/tell-if-left';
import type { CrewPlan } from '@features/crews/crew-plans/crew-plan-filters';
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
      this.tellOnceGone(this.errors);
    }
  }

  protected tellOnceGone(reasons: readonly (ErrorObject | string)[]): void {
    tellIfLeft(this, `${this.plan.label}: ${this.headings.join(', ')}`, reasons);
  }
}
