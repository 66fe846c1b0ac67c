import { Service } from '@core/services/service';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { fromPromise, sleep } from '@core/tasks/waits';
import { saveValues } from '@data/persistence/save-values';
import { Store } from '@data/store/store';
import { CrashLog } from '@platform/error-reports/crash-log';
import { ErrorReports } from '@platform/error-reports/error-reports';
import { FlashMessages } from '@platform/flash/flash-messages';
import { BackgroundGeolocation } from '@platform/geolocation/background-geolocation';
import { Device } from '@platform/shell/device';
import { Native } from '@platform/shell/native';
import { PhoneDialogs } from '@platform/shell/phone-dialogs';
import { LocationPermissions } from '@session/location/location-permissions';
import { SessionUser } from '@session/user/session-user';
import { LocationTracking } from './location-tracking';

// Waits a little, because several settings usually change together.
const DIAGNOSTIC_DELAY = 500;

/** Helps to find out why a phone's positions do not arrive, with diagnostics, logs and the phone's settings. */
export class TrackingSupport extends Service {
  private readonly shell = this.use(Native).shell;
  private readonly crashLog = this.use(CrashLog);

  get diagnostic() {
    const tracking = this.use(LocationTracking);
    const { permissionStatus, provider } = this.use(LocationPermissions);

    return {
      isTrackable: tracking.isTrackable,
      isTracking: tracking.isTracking,
      stopOnTerminate: !tracking.isBackgroundTrackingEnabled,
      permissionStatus,
      locationAccuracyAuthorizationStatus: provider?.accuracyAuthorization,
      areLocationServicesEnabled: provider?.enabled,
      isGPSLocationProviderEnabled: provider?.gps,
      isNetworkLocationProviderEnabled: provider?.network,
      isNotTrackingBecauseOfStationaryMode: tracking.isNotTrackingBecauseOfStationaryMode,
    };
  }

  readonly sendDeviceDiagnosticTask = task(this, { policy: 'restartable' }, function* (): Flow {
    const { shell } = this;
    const { user, isMasquerading } = this.use(SessionUser);
    if (!shell || !user || isMasquerading) return;

    yield* sleep(DIAGNOSTIC_DELAY);

    try {
      const isIgnoringBatteryOptimizations = yield* fromPromise(() =>
        shell.battery.isIgnoringOptimizations(),
      );
      const isInPowerSaverMode = yield* fromPromise(() => shell.battery.isInPowerSaverMode());
      yield* saveValues(this.use(Store).create('device-diagnostic'), {
        deviceIdentifier: this.use(Device).id,
        user,
        payload: { ...this.diagnostic, isIgnoringBatteryOptimizations, isInPowerSaverMode },
      });
    } catch (failure) {
      // The driver did not start this, so a failure is only logged.
      this.crashLog.log('warning', 'device_diagnostic_not_sent', failure);
    }
  });

  readonly ignoreBatteryOptimizationsTask = task(this, { policy: 'drop' }, function* (): Flow {
    const { shell } = this;
    if (!shell || (yield* fromPromise(() => shell.battery.isIgnoringOptimizations()))) return;

    const message =
      'Battery Optimization affects reporting location data to Ovan.\n\nPlease disable battery optimization for the Ovan app on the next screen.';
    yield* fromPromise(() =>
      this.use(PhoneDialogs).alert({ title: 'Ignore Battery Optimizations', message }),
    );

    try {
      yield* fromPromise(() => shell.battery.openOptimizationSettings());
    } catch (failure) {
      this.crashLog.recordException('error', "Couldn't open battery optimization settings screen", failure);
      this.use(FlashMessages).error(
        "We couldn't open the battery optimization settings screen for your device. Please manually disable battery optimization for the Ovan app.",
      );
    }
  });

  readonly openAppSettingsTask = task(this, function* (): Flow {
    yield* fromPromise(async () => this.shell?.openAppSettings());
  });

  readonly shareLogs = (): void => {
    const title = 'Location Tracking Plugin Logs';

    this.shell
      ?.share({ title, text: this.use(BackgroundGeolocation).log, dialogTitle: `Share ${title}` })
      .catch((failure: unknown) => {
        if (String(failure).includes('Share canceled')) return;
        this.crashLog.recordException('error', 'Error sharing location tracking logs', failure);
      });
  };

  /** Notes that the user, not the app, changed the tracking. */
  logUserAction(event: string, component: string, description: string): void {
    const { user } = this.use(SessionUser);

    if (user?.isVerboseLoggingEnabled) this.use(ErrorReports).info(`${user.id} ${description}`);
    this.crashLog.log('info', event, { user: true, component });
  }
}
