import { Route } from '@core/router/route';
import { requireDeletable } from '@data/loading/record-behaviours';
import { ConstraintRoute } from './constraint.route';

export class DeleteConstraintRoute extends Route {
  override behaviours = [requireDeletable(ConstraintRoute)];
}
