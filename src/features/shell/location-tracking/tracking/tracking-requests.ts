import { Service } from '@core/services/service';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { fromPromise } from '@core/tasks/waits';
import { CrashLog } from '@platform/error-reports/crash-log';
import { PhoneDialogs } from '@platform/shell/phone-dialogs';
import type { JsonObject } from '@platform/storage/json';
import { LocationTracking } from './location-tracking';

/** Dispatch can ask, by a push message, for tracking to be turned on. */
export class TrackingRequests extends Service {
  private readonly tracking = this.use(LocationTracking);
  private readonly crashLog = this.use(CrashLog);

  readonly handleLocationTrackingPushNotificationRequestTask = task(
    this,
    { policy: 'enqueue' },
    function* (locationTrackingRequest: JsonObject): Flow {
      const { continuousLocationTrackingAction, locationTrackingAction } = locationTrackingRequest;
      this.crashLog.log('info', 'handleLocationTrackingPushNotificationRequestTask', {
        locationTrackingRequest,
      });

      if (continuousLocationTrackingAction === 'start')
        yield* this.offerContinuousMode(locationTrackingRequest);
      else if (!continuousLocationTrackingAction && locationTrackingAction === 'start')
        yield* this.offerTracking();
    },
  );

  private *offerContinuousMode(locationTrackingRequest: JsonObject): Flow {
    if (!(yield* this.agreesTo('Continuous Location Tracking Mode'))) {
      return this.report('User denied request to turn on continuous location tracking mode');
    }

    yield* this.tracking.turnOnContinuousTrackingModeTask.perform();
    if (!this.tracking.isContinuousTrackingModeOn) {
      return this.report("Couldn't turn on continuous location tracking mode via push notification");
    }

    const data = { user: false, component: 'location-tracking', locationTrackingRequest };
    this.crashLog.log('info', 'continuous_tracking_mode_turned_on', data);
  }

  private *offerTracking(): Flow {
    if (this.tracking.shouldTrackUser) yield* this.tracking.turnOnBothTrackingTask.perform();
    else if (yield* this.agreesTo('Location Tracking')) yield* this.tracking.turnOnByRequestTask.perform();
    else this.report('User denied request to turn on location tracking');
  }

  private *agreesTo(subject: string): Flow<boolean> {
    return yield* fromPromise(() =>
      this.use(PhoneDialogs).confirm({
        title: `Turn on ${subject}`,
        message: `You have been requested to turn On ${subject}. Do you want to turn it on?`,
        okButtonTitle: 'Turn On',
        cancelButtonTitle: 'No',
      }),
    );
  }

  private report(event: string): void {
    this.crashLog.recordException('error', event);
  }
}
