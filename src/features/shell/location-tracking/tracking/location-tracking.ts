import { tracked } from '@core/reactive/tracked';
import { Service } from '@core/services/service';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { fromPromise, sleep, waitUntil } from '@core/tasks/waits';
import { resourcePath, Server } from '@data/server/server';
import { Clock } from '@platform/clock/clock';
import { CrashLog } from '@platform/error-reports/crash-log';
import { BackgroundGeolocation, type TrackingConfig } from '@platform/geolocation/background-geolocation';
import { Device } from '@platform/shell/device';
import { Native } from '@platform/shell/native';
import { LocationPermissions } from '@session/location/location-permissions';
import { type GPSConfig, TrackingSettings } from '@session/location/tracking-settings';
import { SessionUser } from '@session/user/session-user';
import { hasEnteredStationaryMode, turnsOffAt } from './tracking-rules';

const COMPONENT = { component: 'location-tracking' };
const UPKEEP_INTERVAL = 120_000;
const MAX_UNDELIVERED = 5;
const DISTANCE_FILTER = 25;

const TURNED_OFF: Partial<GPSConfig> = {
  isTracking: false,
  isOnByRequest: false,
  stopOnTerminate: true,
  backgroundTrackingStartedAt: null,
  continuousTrackingModeToggledOnAt: null,
};

/** Turns the phone's tracking on and off. `DriverShiftTracking` decides whether it should be on. */
export class LocationTracking extends Service {
  @tracked accessor shouldTrackUser = false;
  @tracked accessor isPluginReady = false;

  private readonly settings = this.use(TrackingSettings);
  private readonly permissions = this.use(LocationPermissions);
  private readonly crashLog = this.use(CrashLog);

  /** False during a masquerade, because the positions would be the administrator's. */
  get isTrackable(): boolean {
    const { isDriver, isLaborer, isMasquerading } = this.use(SessionUser);
    return this.use(Native).isNativeApp && (isDriver || isLaborer) && !isMasquerading;
  }

  get isTracking(): boolean {
    return this.settings.values.isTracking;
  }

  get isOnByRequest(): boolean {
    return this.settings.values.isOnByRequest;
  }

  get isBackgroundTrackingEnabled(): boolean {
    return !this.settings.values.stopOnTerminate;
  }

  get isContinuousTrackingModeOn(): boolean {
    return this.settings.values.continuousTrackingModeToggledOnAt !== null;
  }

  get trackingTurnsOffAt(): Date | null {
    return turnsOffAt(this.settings.values.backgroundTrackingStartedAt);
  }

  get continuousLocationTrackingModeTurnsOffAt(): Date | null {
    return turnsOffAt(this.settings.values.continuousTrackingModeToggledOnAt);
  }

  get isLocationTrackingSetupCorrectly(): boolean {
    return (
      this.isTrackable && this.permissions.permissionStatus === 'Always' && this.permissions.isAccuracyFull
    );
  }

  get isLocationTrackingSettingsCorrect(): boolean {
    return !this.shouldTrackUser || (this.isTracking && this.isBackgroundTrackingEnabled);
  }

  get isNotTrackingBecauseOfStationaryMode(): boolean {
    if (!this.shouldTrackUser || !this.isLocationTrackingSettingsCorrect) return false;

    return hasEnteredStationaryMode(this.plugin.motion, this.use(Clock).now());
  }

  /** Run this once a trackable user is signed in. It continues the tracking that was on when the app was last closed. */
  readonly setUpTask = task(this, { policy: 'drop' }, function* (): Flow {
    const wasTracking = this.isTracking;

    yield* fromPromise(() => this.plugin.ready(this.config));
    if (wasTracking) yield* fromPromise(() => this.plugin.endLeftover());

    this.onDestroy(this.plugin.ends.add((reason) => this.changeTask.start(() => this.noteEnd(reason))));
    this.isPluginReady = true;

    yield* this.permissions.lookAgainTask.perform();
    yield* this.enforceLimits();
    if (!this.isTracking) return;

    // A permission for "only this time" has ended with the last run.
    yield* this.permissions.refreshPermissionStatusTask.perform();
    yield* this.changeTask.perform(() => this.startPlugin());
  });

  /** Ends tracking that was left on, if this user cannot be tracked. Otherwise the phone would go on reporting positions in their name. */
  *endLeftoverTracking(): Flow {
    if (!this.isTracking) return;

    yield* fromPromise(() => this.plugin.ready(this.config));
    yield* fromPromise(() => this.plugin.endLeftover());
    yield* fromPromise(() => this.settings.set(TURNED_OFF));
    yield* this.keepAwake(false);
  }

  /** Starts tracking, also in the background, and begins a new period. */
  readonly turnOnBothTrackingTask = task(this, function* (reason?: Pick<GPSConfig, 'isOnByRequest'>): Flow {
    if (!this.isTrackable) return;

    yield* waitUntil(() => this.isPluginReady);
    if (!(yield* this.permissions.refreshPermissionStatusTask.perform())) return;

    yield* this.changeTask.perform(() => this.beginPeriod(reason));
    // Not awaited: the user may be driving.
    if (this.isTracking) this.permissions.suggestAlwaysTask.start();
  });

  /** Turns tracking on because the user asks for it, even if they have chosen "Don't Ask Again" before. */
  readonly turnOnByRequestTask = task(this, function* (): Flow {
    if (!(yield* this.permissions.showPermissionRationaleDialogTask.perform(true))) return;

    yield* this.turnOnBothTrackingTask.perform({ isOnByRequest: true });
  });

  /** Does nothing in continuous mode. */
  readonly turnOffTrackingTask = task(this, function* (): Flow {
    if (this.isContinuousTrackingModeOn) return;

    yield* waitUntil(() => this.isPluginReady);
    if (this.shouldTrackUser) {
      this.report('turn_off_tracking_task', 'Turned off tracking while it should have been enabled');
    }
    yield* this.changeTask.perform(() => this.stopPlugin());
  });

  /** Positions keep coming while the phone stands still, and the screen stays awake. */
  readonly turnOnContinuousTrackingModeTask = task(this, { policy: 'drop' }, function* (): Flow {
    if (!(yield* this.permissions.showPermissionRationaleDialogTask.perform(true))) {
      return this.report('Permission Rationale not accepted when trying to turn on continuous tracking mode');
    }

    if (!this.isTracking || !this.isBackgroundTrackingEnabled) yield* this.turnOnBothTrackingTask.perform();
    if (this.isTracking) yield* this.changeTask.perform(() => this.beginContinuousMode());
  });

  readonly turnOffContinuousTrackingModeTask = task(this, function* (): Flow {
    yield* this.changeTask.perform(() => this.setContinuousMode(null));
    if (!this.shouldTrackUser) yield* this.turnOffTrackingTask.perform();
  });

  /** Reads the clock, because a phone suspends timers. An active shift begins a new period. */
  *enforceLimits(): Flow {
    const now = this.use(Clock).now();
    const hasPassed = (limit: Date | null) => limit !== null && limit <= now;

    if (hasPassed(this.continuousLocationTrackingModeTurnsOffAt)) {
      yield* this.turnOffContinuousTrackingModeTask.perform();
    }
    if (hasPassed(this.trackingTurnsOffAt) && !this.shouldTrackUser)
      yield* this.turnOffTrackingTask.perform();
  }

  /** Sends the last positions of a shift that ended without a signal. Otherwise, they would wait for the next shift. */
  sendLastPositions(): void {
    if (!this.isTracking) this.plugin.sync().catch(() => {});
  }

  /** Runs one change after another. Otherwise a stop could finish before a slow start, and tracking would stay on. */
  private readonly changeTask = task(this, { policy: 'enqueue' }, (change: () => Flow) => change());

  private readonly upkeepTask = task(this, { policy: 'restartable' }, function* (): Flow {
    for (;;) {
      this.checkNonPersistedLocationRecords();
      yield* sleep(UPKEEP_INTERVAL);
      // Unlinked, because stopping cancels this loop.
      this.enforceLimitsTask.start();
    }
  });

  private readonly enforceLimitsTask = task(this, { policy: 'drop' }, () => this.enforceLimits());

  private get plugin(): BackgroundGeolocation {
    return this.use(BackgroundGeolocation);
  }

  private get config(): TrackingConfig {
    return {
      title: 'Sharing your location',
      message: 'Dispatch can see where you are while you work.',
      distanceFilter: this.isContinuousTrackingModeOn ? 0 : DISTANCE_FILTER,
      upload: () => {
        const server = this.use(Server);
        const device = new URLSearchParams({ 'device-identifier': this.use(Device).id });

        return {
          url: server.urlFor(`${resourcePath('device-location-events')}?${device}`),
          headers: { ...server.headers, 'Content-Type': 'application/json' },
        };
      },
    };
  }

  private *beginPeriod(reason?: Pick<GPSConfig, 'isOnByRequest'>): Flow {
    const backgroundTrackingStartedAt = this.use(Clock).now();
    // The user's own request ends with its period. It must not prolong the tracking of a shift.
    const { isOnByRequest = false } = reason ?? {};
    yield* this.configure({ isOnByRequest, stopOnTerminate: false, backgroundTrackingStartedAt });

    const period = { backgroundTrackingStartedAt, trackingTurnsOffAt: this.trackingTurnsOffAt };
    this.crashLog.log('info', 'reset_background_tracking_started_at_task', { ...COMPONENT, ...period });

    yield* this.startPlugin();
  }

  private *startPlugin(): Flow {
    try {
      if (!this.plugin.isEnabled) {
        yield* fromPromise(() => this.plugin.start());
        this.crashLog.log('info', 'plugin_tracking_start', COMPONENT);
      }
      yield* fromPromise(() => this.settings.set({ isTracking: true }));
      if (this.isContinuousTrackingModeOn) yield* this.keepAwake(true);
      this.upkeepTask.start();
    } catch (failure) {
      yield* this.noteEnd(failure);
    }
  }

  /** If the phone has stopped tracking, this notes that it is off. The next decision tries to start it again. */
  private *noteEnd(reason: unknown): Flow {
    if (this.plugin.isEnabled) return;

    this.report('start_plugin_tracking_task_error', reason);
    this.upkeepTask.cancelAll();
    if (this.isContinuousTrackingModeOn) yield* this.keepAwake(false);
    yield* this.configure(TURNED_OFF);
  }

  private *stopPlugin(): Flow {
    // The mode may have been turned on while this change waited for its turn.
    if (this.isContinuousTrackingModeOn) return;

    if (this.plugin.isEnabled) {
      yield* fromPromise(() => this.plugin.stop());
      this.crashLog.log('info', 'plugin_tracking_stop', COMPONENT);
    }

    if (this.isBackgroundTrackingEnabled) {
      const event = 'turn_off_background_tracking_task';

      if (this.shouldTrackUser)
        this.report(event, 'Turned off background tracking while it should have been enabled');
      else this.crashLog.log('info', event, COMPONENT);
    }

    this.upkeepTask.cancelAll();
    yield* this.configure(TURNED_OFF);
  }

  /** Starts tracking again if a check of the shifts, which was under way, has just turned it off. */
  private *beginContinuousMode(): Flow {
    if (!this.isTracking) yield* this.beginPeriod();
    if (this.isTracking) yield* this.setContinuousMode(this.use(Clock).now());
  }

  private *setContinuousMode(continuousTrackingModeToggledOnAt: Date | null): Flow {
    yield* this.configure({ continuousTrackingModeToggledOnAt });
    yield* this.keepAwake(this.isContinuousTrackingModeOn);
  }

  private *configure(changes: Partial<GPSConfig>): Flow {
    yield* fromPromise(() => this.settings.set(changes));
    yield* fromPromise(() => this.plugin.setDistanceFilter(this.config.distanceFilter));
  }

  private *keepAwake(isOn: boolean): Flow {
    yield* fromPromise(async () => this.use(Native).shell?.keepAwake(isOn));
  }

  private checkNonPersistedLocationRecords(): void {
    if (this.plugin.undeliveredCount <= MAX_UNDELIVERED) return;

    this.report('location_tracking_error_more_than_5_location_records_were_not_persisted', COMPONENT);
    this.plugin
      .sync()
      .catch(() => this.report('location_tracking_error_error_syncing_locations_to_the_server', COMPONENT));
  }

  private report(event: string, data?: unknown): void {
    this.crashLog.recordException('error', event, data);
  }
}
