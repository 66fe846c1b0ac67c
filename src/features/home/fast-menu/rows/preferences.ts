import { Router } from '@core/router/router';
import type { App } from '@core/services/app';
import { Service } from '@core/services/service';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { trySave } from '@data/persistence/try-save';
import { MembershipOrgGroups } from '@features/shell/page-catalog/membership-org-groups';
import { FlashMessages } from '@platform/flash/flash-messages';
import { Native } from '@platform/shell/native';
import { PushNotifications } from '@platform/shell/push-notifications';
import { GoogleTranslate } from '@platform/translation/google-translate';
import { PushRegistration } from '@session/user/push-registration';
import { SessionUser } from '@session/user/session-user';
import { isTitled } from '../is-titled';
import type { MenuRow } from '../menu-row';

class PreferenceTasks extends Service {
  readonly toggleThemeTask = task(this as PreferenceTasks, { policy: 'drop' }, function* (): Flow {
    const { user, isDarkMode } = this.use(SessionUser);
    if (user) yield* trySave(user, { darkMode: isDarkMode ? 'off' : 'on' });
  });

  readonly allowPushTask = task(this as PreferenceTasks, { policy: 'drop' }, function* (): Flow {
    yield* this.use(PushRegistration).registerTask.perform(true);

    // If the user has refused once, the phone does not ask again.
    if (!this.use(PushNotifications).token)
      this.use(FlashMessages).warning(
        "Notifications are off for this app. Turn them on in your phone's settings.",
      );
  });
}

/** Returns the rows for the user's preferences. Some change a preference at once, others open a page of the profile. */
export function preferenceRows(app: App, text: string): MenuRow[] {
  const { user, isDarkMode, isMasquerading } = app.use(SessionUser);
  const organizations = app.use(MembershipOrgGroups);
  const translate = app.use(GoogleTranslate);
  const tasks = app.use(PreferenceTasks);
  const params = { user_id: user?.id };

  const rows: (Omit<MenuRow, 'key' | 'group'> | false | null)[] = [
    user &&
      !isMasquerading && {
        title: isDarkMode ? 'Light Theme' : 'Dark Theme',
        icon: isDarkMode ? 'sun' : 'moon',
        onSelect: tasks.toggleThemeTask.start,
      },
    { title: 'Language', icon: 'globe', link: { to: 'browse.users.show.edit', params } },
    { title: 'Notifications', icon: 'bell', link: { to: 'browse.users.show.notifications', params } },
    {
      title: 'Device and Location',
      icon: 'location-arrow',
      link: { to: 'browse.users.show.device-and-location', params },
    },
    organizations.controlled.length > 0 && {
      title: organizations.isHidingControlled
        ? 'Show Organizations Run by My Branches'
        : 'Hide Organizations Run by My Branches',
      icon: organizations.isHidingControlled ? 'eye' : 'eye-slash',
      onSelect: () => organizations.toggleBrokerControlledOrgs(),
    },
    app.use(Native).isNativeApp &&
      !isMasquerading &&
      !app.use(PushNotifications).token && {
        title: 'Allow Push Messages',
        icon: 'bell',
        onSelect: tasks.allowPushTask.start,
      },
    translate.toLang !== 'en' && {
      title: 'Translate Everything Anew',
      icon: 'refresh',
      onSelect: () => translate.deleteTranslationCache(),
    },
  ];

  return rows.flatMap((row) =>
    row && isTitled(app, row.title, text) && (!row.link?.to || app.use(Router).hasScreen(row.link.to))
      ? { ...row, key: `preference-${row.title}`, group: 'Preferences' }
      : [],
  );
}
