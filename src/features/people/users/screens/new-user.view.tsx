import { routeView } from '@core/router/route-view';
import { PageLayout } from '@ui/page/page-layout';
import { Loaded } from '@ui/states/loaded';
import { UserForm } from '../form/user-form';
import { NewUserRoute } from './new-user.route';

export const NewUserView = routeView(NewUserRoute, ({ modelTask }) => (
  <PageLayout title="New User" icon="user" width="narrow">
    <Loaded from={modelTask}>{(user) => <UserForm user={user} />}</Loaded>
  </PageLayout>
));
