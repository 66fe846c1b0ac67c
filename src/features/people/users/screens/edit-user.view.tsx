import { routeView } from '@core/router/route-view';
import { PageLayout } from '@ui/page/page-layout';
import { Loaded } from '@ui/states/loaded';
import { UserForm } from '../form/user-form';
import { EditUserRoute } from './edit-user.route';

export const EditUserView = routeView(EditUserRoute, ({ modelTask }) => (
  <PageLayout title="Edit User" icon="user" width="narrow">
    <Loaded from={modelTask}>{(user) => <UserForm user={user} />}</Loaded>
  </PageLayout>
));
