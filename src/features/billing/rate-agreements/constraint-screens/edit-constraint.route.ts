import type { Flow } from '@core/tasks/run';
import type { ShiftSetTimeCardConstraint } from '@records/rates/shift-set-time-card-constraint';
import { ScopedEditRoute } from '../rates/scoped-edit-route';
import { ConstraintRoute } from './constraint.route';

export class EditConstraintRoute extends ScopedEditRoute<ShiftSetTimeCardConstraint> {
  protected *load(): Flow<ShiftSetTimeCardConstraint> {
    return yield* this.enclosing(ConstraintRoute).modelTask.wait();
  }
}
