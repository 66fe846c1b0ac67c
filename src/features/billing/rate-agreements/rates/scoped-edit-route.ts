import { Route } from '@core/router/route';
import type { Flow } from '@core/tasks/run';
import { all } from '@core/tasks/waits';
import { ModelTask } from '@data/loading/model-task';
import { rollbackOnDeactivate } from '@data/loading/record-behaviours';
import type { Rate } from '@records/rates/rate';
import type { RateAgreement } from '@records/rates/rate-agreement';
import type { ShiftSetTimeCardConstraint } from '@records/rates/shift-set-time-card-constraint';
import type { ShiftScope } from '@records/shift-scopes/shift-scope';
import { AgreementRoute } from '../screens/agreement.route';

type Scoped = Rate | ShiftSetTimeCardConstraint;

/**
 * The route of a form for a rate or a constraint. When the user leaves, it drops the unsaved edits, including those of the shift
 * scope.
 */
export abstract class ScopedEditRoute<Item extends Scoped> extends Route {
  /** Kept here, because an owner that is rolled back forgets a new scope. */
  #scope: ShiftScope | undefined;

  override behaviours = [rollbackOnDeactivate(), rollbackOnDeactivate(() => this.#scope)];

  override modelTask: ModelTask<Item> = new ModelTask(this, () => this.loadWithScope());

  protected abstract load(agreement: RateAgreement): Flow<Item>;

  private *loadWithScope(): Flow<Item> {
    const agreement = yield* this.enclosing(AgreementRoute).modelTask.wait();
    const item = yield* this.load(agreement);

    // Both types declare these links in the same way, but the compiler cannot see that in a union.
    const owner = item as Rate;

    yield* all([owner.load('trailerClassifications'), owner.load('materialTypes')]);
    this.#scope = (yield* owner.load('shiftScope')) ?? (yield* agreement.newShiftScopeTask.perform());
    owner.shiftScope = this.#scope;

    return item;
  }
}
