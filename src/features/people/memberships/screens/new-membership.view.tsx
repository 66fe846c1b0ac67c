import { routeView } from '@core/router/route-view';
import { PageLayout } from '@ui/page/page-layout';
import { Loaded } from '@ui/states/loaded';
import { NewMembershipForm } from '../form/new-membership-form';
import { NewMembershipRoute } from './new-membership.route';

export const NewMembershipView = routeView(NewMembershipRoute, ({ modelTask }) => (
  <PageLayout title="Add Member" icon="user-plus" width="narrow">
    <Loaded from={modelTask}>{(records) => <NewMembershipForm {...records} />}</Loaded>
  </PageLayout>
));
