import { User } from '@records/users/user';
import { Card, CardBody } from '@ui/cards/card';
import { useAutosaveField } from '@ui/inline-editors/use-autosave-field';
import { TextArea } from '@ui/inputs/text-area';
import { observer } from 'mobx-react-lite';
import { NotificationFeedSwitch } from '../preferences/preference-switches';
import { UserPage } from '../user-page';

export const NotificationsView = observer(function NotificationsView() {
  return (
    <UserPage title="Notifications" icon="bell">
      {(user) => (
        <Card>
          <NotificationFeedSwitch user={user} />
          <NotificationRules user={user} />
        </Card>
      )}
    </UserPage>
  );
});

const NotificationRules = observer(function NotificationRules({ user }: { user: User }) {
  const field = useAutosaveField(user, 'notificationPreferencesExplicit', { label: 'Notification rules' });

  return (
    <CardBody>
      <TextArea {...field} hint="One rule a line." />
    </CardBody>
  );
});
