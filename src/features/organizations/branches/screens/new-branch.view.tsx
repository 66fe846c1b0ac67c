import { routeView } from '@core/router/route-view';
import { PageLayout } from '@ui/page/page-layout';
import { NewBranchForm } from '../new-branch-form';
import { NewBranchRoute } from './new-branch.route';

export const NewBranchView = routeView(NewBranchRoute, () => (
  <PageLayout title="New Branch" icon="branch" width="narrow">
    <NewBranchForm />
  </PageLayout>
));
