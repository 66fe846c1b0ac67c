import { routeView } from '@core/router/route-view';
import { PageLayout } from '@ui/page/page-layout';
import { Loaded } from '@ui/states/loaded';
import { ConstraintForm } from '../constraints/constraint-form';
import { NewConstraintRoute } from './new-constraint.route';

export const NewConstraintView = routeView(NewConstraintRoute, ({ modelTask }) => (
  <PageLayout title="New Constraint" icon="balance-scale" width="narrow">
    <Loaded from={modelTask}>{(constraint) => <ConstraintForm constraint={constraint} />}</Loaded>
  </PageLayout>
));
