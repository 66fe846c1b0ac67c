import { Route } from '@core/router/route';
import { modelTask } from '@data/loading/model-task';
import { Store } from '@data/store/store';

const INCLUDE = [
  'constrained',
  'service-type-unit-of-measures',
  'service-type-unit-of-measures.service-type',
  'service-type-unit-of-measures.unit-of-measure',
  'shift-scope',
];

export class ConstraintRoute extends Route {
  override modelTask = modelTask(this, function* () {
    const id = this.param('shift_set_time_card_constraint_id');

    return yield* this.use(Store).find('shift-set-time-card-constraint', id, {
      reload: true,
      include: INCLUDE,
    });
  });
}
