import type { Flow } from '@core/tasks/run';
import type { Rate } from '@records/rates/rate';
import type { RateAgreement } from '@records/rates/rate-agreement';
import { newRateOf } from '../rates/rate-records';
import { ScopedEditRoute } from '../rates/scoped-edit-route';

export class NewRateRoute extends ScopedEditRoute<Rate> {
  protected load(agreement: RateAgreement): Flow<Rate> {
    return newRateOf(agreement);
  }
}
