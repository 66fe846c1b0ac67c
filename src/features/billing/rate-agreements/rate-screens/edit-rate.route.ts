import type { Flow } from '@core/tasks/run';
import type { Rate } from '@records/rates/rate';
import { ScopedEditRoute } from '../rates/scoped-edit-route';
import { RateRoute } from './rate.route';

export class EditRateRoute extends ScopedEditRoute<Rate> {
  protected *load(): Flow<Rate> {
    return yield* this.enclosing(RateRoute).modelTask.wait();
  }
}
