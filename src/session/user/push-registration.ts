import { tracked } from '@core/reactive/tracked';
import { Service } from '@core/services/service';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { fromPromise } from '@core/tasks/waits';
import { QueryAll } from '@data/loading/query-all';
import { Store } from '@data/store/store';
import { Clock } from '@platform/clock/clock';
import { ErrorReports } from '@platform/error-reports/error-reports';
import { Device } from '@platform/shell/device';
import { Native } from '@platform/shell/native';
import { PushNotifications } from '@platform/shell/push-notifications';
import { SessionUser } from './session-user';

/** Tells the server which phone this is, and where its user's push messages go. */
export class PushRegistration extends Service {
  /** The user's devices that can receive push messages. Read anew with each registration. */
  @tracked accessor pushableDevices: readonly RecordOf<'device'>[] = [];

  /**
   * Does nothing during a masquerade, because the administrator's phone would get the other user's messages. Set `isAskedFor` if
   * the user has just asked for messages on this phone.
   */
  readonly registerTask = task(this, { policy: 'drop' }, function* (isAskedFor?: boolean): Flow {
    const { user, isMasquerading } = this.use(SessionUser);
    const { device: phone, nativeAppVersion } = this.use(Native);
    if (!user || !phone || isMasquerading) return;

    const store = this.use(Store);
    const identifier = this.use(Device).id;
    const { platform, manufacturer, model, osVersion } = phone;
    const token = yield* fromPromise(() => this.use(PushNotifications).register());

    try {
      const [known] = yield* this.use(QueryAll).perform('device', {
        filter: { user: user.id, identifier },
        include: 'user',
        only: (each) => each.userId === user.id && each.identifier === identifier,
      });
      const device = known ?? store.create('device', { user, identifier });

      device.fcmPushToken = token;
      // A known phone keeps the choice from its user's profile. A phone that refuses messages has no token yet. It gets them as
      // soon as its settings allow them.
      if (!known || isAskedFor) device.pushableStatus = 'opted_in';
      device.lastActiveAt = this.use(Clock).now();
      device.lastNativeAppVersion = nativeAppVersion;
      device.lastDeviceInfo = { platform, manufacturer, model, osVersion };
      yield* device.save();
      this.listTask.start(user.id);
    } catch (failure) {
      this.use(ErrorReports).error('Error saving the device', failure);
      if (isAskedFor) throw failure;
    }
  });

  /** Runs apart from the registration, so that a user who has asked for messages does not wait for it. */
  private readonly listTask = task(
    this,
    { policy: 'restartable', captureErrors: true },
    function* (userId: string): Flow {
      this.pushableDevices = yield* this.use(QueryAll).perform('device', {
        filter: { user: userId, has_push_token: true },
        include: 'user',
        only: (each) => each.userId === userId,
      });
    },
  );
}
