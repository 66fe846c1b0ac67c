import { tracked } from '@core/reactive/tracked';
import type { Flow } from '@core/tasks/run';
import { spawn } from '@core/tasks/spawn';
import { task } from '@core/tasks/task';
import { settled } from '@core/tasks/waits';
import { ViewState } from '@core/views/view-state';
import { Fetch } from '@data/persistence/fetch';
import { poll } from '@data/polling/poll';
import { minutesBetween } from '@lib/dates/instant';
import { Clock } from '@platform/clock/clock';
import { LIVE_THRESHOLD_MINUTES } from '@records/user-locations/last-known';
import { LocationPermissions } from '@session/location/location-permissions';
import { SessionUser } from '@session/user/session-user';
import { LocationTracking } from '../tracking/location-tracking';
import { TrackingSupport } from '../tracking/tracking-support';

const POLL_INTERVAL = 180_000;

export class TrackingStatusState extends ViewState {
  @tracked accessor lastDeviceLocationEventAt: Date | null = null;

  readonly tracking = this.use(LocationTracking);
  readonly permissions = this.use(LocationPermissions);
  readonly support = this.use(TrackingSupport);

  get isActivelyTrackingLocation(): boolean {
    const at = this.lastDeviceLocationEventAt;
    return at !== null && minutesBetween(at, this.use(Clock).now()) <= LIVE_THRESHOLD_MINUTES;
  }

  private get isLocationOff(): boolean {
    return this.permissions.provider?.enabled === false;
  }

  get locationIconColor(): 'green' | 'red' {
    const { isLocationTrackingSetupCorrectly, shouldTrackUser } = this.tracking;
    if (this.isLocationOff) return 'red';

    return isLocationTrackingSetupCorrectly && (this.isActivelyTrackingLocation || !shouldTrackUser)
      ? 'green'
      : 'red';
  }

  get summary(): string {
    const { tracking, permissions } = this;

    if (this.isLocationOff) return 'Location is turned off on this phone';
    if (!permissions.isGranted) return 'Location access is not granted';
    if (!permissions.isAccuracyFull) return 'Precise location is off';
    if (!tracking.isLocationTrackingSetupCorrectly) return 'Location access must be "Always"';
    if (this.isActivelyTrackingLocation && tracking.isTracking) return 'Sharing your location';
    if (tracking.isNotTrackingBecauseOfStationaryMode) return 'Paused while you stand still';
    if (tracking.isTracking) return 'On, but no recent position has arrived';
    return tracking.shouldTrackUser ? 'Off, although you are working' : 'Off until your next shift';
  }

  override setUp(): void {
    this.watch(
      () => this.tracking.isTracking,
      () => this.pollUserLastDeviceLocationEventAtTask.start(),
    );
  }

  readonly setContinuousMode = (isOn: boolean): void => {
    const { tracking } = this;
    (isOn ? tracking.turnOnContinuousTrackingModeTask : tracking.turnOffContinuousTrackingModeTask).start();

    this.support.logUserAction(
      `continuous_tracking_mode_turned_${isOn ? 'on' : 'off'}`,
      'location_tracking_status',
      `Location Tracking Status/turn${isOn ? 'On' : 'Off'}ContinuousTrackingMode`,
    );
  };

  readonly grantAccessTask = task(this, { policy: 'drop' }, function* (): Flow {
    const { permissionStatus } = this.permissions;
    const isGranted = yield* this.permissions.refreshPermissionStatusTask.perform(true);

    // After a refusal, the phone does not ask again. The user can only change this in the phone's settings.
    if (permissionStatus !== 'Always' && permissionStatus === this.permissions.permissionStatus)
      yield* this.support.openAppSettingsTask.perform();
    if (isGranted && this.tracking.shouldTrackUser) yield* this.tracking.turnOnBothTrackingTask.perform();
  });

  private readonly pollUserLastDeviceLocationEventAtTask = task(
    this,
    { policy: 'restartable' },
    function* (): Flow {
      // The user opens this screen when a phone does not work well, so the poll must go on after a failure.
      yield* settled(spawn(this, () => this.readLastEvent()));
      yield* poll(this, { every: POLL_INTERVAL, isGated: false }, () => this.readLastEvent());
    },
  );

  private *readLastEvent(): Flow {
    const { userId } = this.use(SessionUser);
    const at = userId && (yield* this.use(Fetch).attribute('user', userId, 'last-device-location-event-at'));

    this.lastDeviceLocationEventAt = typeof at === 'string' ? new Date(at) : null;
  }
}
