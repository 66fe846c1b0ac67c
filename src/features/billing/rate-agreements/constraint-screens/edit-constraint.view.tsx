import { routeView } from '@core/router/route-view';
import { PageLayout } from '@ui/page/page-layout';
import { Loaded } from '@ui/states/loaded';
import { ConstraintForm } from '../constraints/constraint-form';
import { EditConstraintRoute } from './edit-constraint.route';

export const EditConstraintView = routeView(EditConstraintRoute, ({ modelTask }) => (
  <PageLayout title="Edit Constraint" icon="balance-scale" width="narrow">
    <Loaded from={modelTask}>{(constraint) => <ConstraintForm constraint={constraint} />}</Loaded>
  </PageLayout>
));
