import { routeView } from '@core/router/route-view';
import { PageLayout } from '@ui/page/page-layout';
import { Loaded } from '@ui/states/loaded';
import { EditMembershipForm } from '../form/edit-membership-form';
import { EditMembershipRoute } from './edit-membership.route';

export const EditMembershipView = routeView(EditMembershipRoute, ({ modelTask }) => (
  <PageLayout title="Edit Membership" subtitle={modelTask.value?.user?.name} icon="membership" width="narrow">
    <Loaded from={modelTask}>{(membership) => <EditMembershipForm membership={membership} />}</Loaded>
  </PageLayout>
));
