import type { Flow } from '@core/tasks/run';
import { Store } from '@data/store/store';
import type { RateAgreement } from '@records/rates/rate-agreement';
import type { ShiftSetTimeCardConstraint } from '@records/rates/shift-set-time-card-constraint';
import { turnAway } from '@session/guards/deny-admission';
import { ScopedEditRoute } from '../rates/scoped-edit-route';

export class NewConstraintRoute extends ScopedEditRoute<ShiftSetTimeCardConstraint> {
  protected *load(agreement: RateAgreement): Flow<ShiftSetTimeCardConstraint> {
    if (!(yield* agreement.isEditableTask.wait())) {
      yield* turnAway(this, {
        fallbackRoute: '~rate-agreements.show',
        message: "Can't create a new driver day time card constraint",
      });
    }

    return this.use(Store).create('shift-set-time-card-constraint', {
      constrained: agreement,
      status: 'active',
    });
  }
}
