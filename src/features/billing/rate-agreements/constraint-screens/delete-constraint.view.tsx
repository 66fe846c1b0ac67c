import { routeView } from '@core/router/route-view';
import { DeletePage } from '@ui/page/delete-page';
import { constraintName } from '../constraints/constraint-label';
import { ConstraintRoute } from './constraint.route';
import { DeleteConstraintRoute } from './delete-constraint.route';

export const DeleteConstraintView = routeView(DeleteConstraintRoute, ({ route }) => (
  <DeletePage
    from={route.enclosing(ConstraintRoute).modelTask}
    kind="Constraint"
    nameOf={constraintName}
    cancelTo="~rate-agreements.show.edit"
    doneTo="~rate-agreements.show"
    successMessage={`Successfully deleted driver day time card constraint #${route.param('shift_set_time_card_constraint_id')}`}
  />
));
