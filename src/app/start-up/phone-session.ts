import { Service } from '@core/services/service';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { fromPromise, waitUntil } from '@core/tasks/waits';
import { keepTracking } from '@features/shell/location-tracking/tracking/keep-tracking';
import { NativeAppUpdateChecker } from '@features/shell/native-app-releases/native-app-update-checker';
import { Native } from '@platform/shell/native';
import { PushNotifications } from '@platform/shell/push-notifications';
import { TrackingSettings } from '@session/location/tracking-settings';
import { UrlOpener } from '@session/navigation/url-opener';
import { PushRegistration } from '@session/user/push-registration';
import { SessionUser } from '@session/user/session-user';

/**
 * Connects the client with the phone. It opens links from other apps. After the sign-in, it also registers for push messages and
 * tracks the driver's work.
 */
export class PhoneSession extends Service {
  readonly runTask = task(this, { policy: 'drop' }, function* (): Flow {
    const { shell } = this.use(Native);
    if (!shell) return;

    const open = this.use(UrlOpener).openURLTask.start;
    this.onDestroy(shell.launcher.onAppLink(open));
    this.onDestroy(this.use(PushNotifications).onLink(open));

    yield* fromPromise(() => this.use(TrackingSettings).load());
    yield* waitUntil(() => this.use(SessionUser).user);

    this.use(PushRegistration).registerTask.start();
    this.use(NativeAppUpdateChecker).checkTask.start();
    yield* keepTracking(this);
  });
}
