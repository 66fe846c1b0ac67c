import { tracked } from '@core/reactive/tracked';
import type { Flow } from '@core/tasks/run';

/** One part of a move: the new day, or the new crew. First it is checked, and then carried out once. */
export abstract class ChangeAction {
  /** Nobody would lose their place through it. */
  @tracked accessor isFeasible = false;
  @tracked accessor isChecked = false;
  private isDone = false;

  abstract readonly actionHeading: string;

  /** Reasons against the change, such as "Ann is booked or away on that day". The user may agree all the same. */
  abstract readonly objections: readonly string[];

  /** Whether it puts somebody in two places at once, or to work while they are away. */
  abstract readonly isDoubleBooking: boolean;

  protected abstract check(): Flow<boolean>;
  protected abstract carryOut(): Flow;

  *checkFeasibility(): Flow {
    if (this.isDone) return;

    this.isFeasible = yield* this.check();
    this.isChecked = true;
  }

  /** After a failure of a later part, trying again must not move the plan twice. */
  *change(): Flow {
    if (this.isDone) return;

    yield* this.carryOut();
    this.isDone = true;
  }
}
