import { tracked } from '@core/reactive/tracked';
import type { Flow } from '@core/tasks/run';

/** A part of a move: the new day, or the new crew. It is checked before the user agrees, and carried out after that. */
export abstract class ChangeAction {
  /** True if there are no objections. */
  @tracked accessor isFeasible = false;
  @tracked accessor isChecked = false;
  private isDone = false;

  abstract readonly actionHeading: string;

  /** Reasons against the change, such as "Ann is booked or away on that day". The user may agree all the same. */
  abstract readonly objections: readonly string[];

  /** True if somebody would be booked twice, or would have to work while they are away. */
  abstract readonly isDoubleBooking: boolean;

  protected abstract check(): Flow<boolean>;
  protected abstract carryOut(): Flow;

  *checkFeasibility(): Flow {
    if (this.isDone) return;

    this.isFeasible = yield* this.check();
    this.isChecked = true;
  }

  /** Carries out the change, unless an earlier try has done so. So trying again does not move the plan twice. */
  *change(): Flow {
    if (this.isDone) return;

    yield* this.carryOut();
    this.isDone = true;
  }
}
