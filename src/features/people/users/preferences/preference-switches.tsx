import type { User } from '@records/users/user';
import { observer } from 'mobx-react-lite';
import { UserSwitch } from './user-switch';

export const DarkModeSwitch = observer(function DarkModeSwitch({ user }: { user: User }) {
  return (
    <UserSwitch
      user={user}
      label="Dark theme"
      hint="Applies wherever this user signs in."
      isOn={user.darkMode === 'on'}
      valuesFor={(isOn) => ({ darkMode: isOn ? 'on' : 'off' })}
    />
  );
});

export const NotificationFeedSwitch = observer(function NotificationFeedSwitch({ user }: { user: User }) {
  return (
    <UserSwitch
      user={user}
      label="Notification feed"
      hint="Keeps every notification in a feed to read later."
      isOn={user.isGeneratingNotificationPosts}
      valuesFor={(isOn) => ({ isGeneratingNotificationPostsExplicit: isOn })}
    />
  );
});
