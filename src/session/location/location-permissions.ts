import { tracked } from '@core/reactive/tracked';
import { Service } from '@core/services/service';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { fromPromise } from '@core/tasks/waits';
import type { LocationPermission, ProviderState } from '@platform/geolocation/position-source';
import { Native } from '@platform/shell/native';
import { PhoneDialogs } from '@platform/shell/phone-dialogs';
import type { Confirmation } from '@platform/shell/phone-shell';
import { TrackingSettings } from './tracking-settings';

const RATIONALE: Confirmation = {
  title: 'Use your location in the background',
  message: [
    'This app collects location data from drivers and crew member during active shifts even when the app is closed or not in use.',
    'The data is used to locate jobs, calculate movement, assist with routing, and measure productivity.',
    'The location data and its derivatives are shared with various members of the organizations related to the work being performed such as project managers, superintendents, and dispatchers.',
  ].join('\n\n'),
  okButtonTitle: 'Turn On',
  cancelButtonTitle: 'Not Now',
};

const SECOND_CHANCE: Confirmation = {
  title: 'Grant Location Access',
  message: [
    "It's recommended to grant location access. This ensures proof of your work, and provides crew and dispatchers with critical information.",
    'You can enable this at a later time by navigating to the GPS section on the Now page and click on "Grant Location Access"',
  ].join('\n\n'),
  okButtonTitle: 'Turn On Now',
  cancelButtonTitle: "Don't Ask Again",
};

const ALWAYS: Confirmation = {
  title: 'Share your location all the time',
  message:
    'Your phone shares your location only while you use the app. So that it also arrives while you use another one, tap Permissions and Location on the next screen, then "Allow all the time".',
  okButtonTitle: 'Open Settings',
  cancelButtonTitle: 'Not Now',
};

/** Asks for the user's consent, then for the phone's permission. The user always reads the reason first. */
export class LocationPermissions extends Service {
  @tracked accessor permissionStatus: LocationPermission = 'Not determined';
  @tracked accessor provider: ProviderState | null = null;

  private readonly settings = this.use(TrackingSettings);

  get isGranted(): boolean {
    return this.permissionStatus === 'Always' || this.permissionStatus === 'When in Use';
  }

  get isLocationPermissionDenied(): boolean {
    return this.permissionStatus === 'Denied';
  }

  get isAccuracyFull(): boolean {
    return this.provider?.accuracyAuthorization === 'Full';
  }

  /** Tells the user why positions are needed, and returns whether they accept. `force` asks even after "Don't Ask Again". */
  readonly showPermissionRationaleDialogTask = task(
    this,
    { policy: 'enqueue' },
    function* (force?: boolean): Flow<boolean> {
      const { shell } = this.use(Native);
      const { permissionRationaleAccepted, ignoreGPSPermissions } = this.settings.values;
      if (!shell || permissionRationaleAccepted || (ignoreGPSPermissions && force !== true)) {
        return permissionRationaleAccepted;
      }

      return yield* fromPromise(() => this.#explain());
    },
  );

  /** Reads what the user may have changed in the phone's settings. */
  readonly lookAgainTask = task(this, function* (): Flow {
    const positions = this.use(Native).shell?.positions;
    if (!positions) return;

    this.provider = yield* fromPromise(() => positions.getProviderState());
    if (!this.settings.values.permissionRationaleAccepted) return;

    this.permissionStatus = yield* fromPromise(() =>
      positions.checkPermission().catch(() => this.permissionStatus),
    );
  });

  /** Returns whether positions may be taken. A user who has refused is asked again only with `force`. */
  readonly refreshPermissionStatusTask = task(
    this,
    { policy: 'enqueue' },
    function* (force?: boolean): Flow<boolean> {
      const { shell } = this.use(Native);
      if (!shell || !(yield* this.showPermissionRationaleDialogTask.perform(force))) return false;

      yield* this.lookAgainTask.perform();
      if (this.permissionStatus === 'Not determined' || (force && this.permissionStatus === 'Denied')) {
        this.permissionStatus = yield* fromPromise(() =>
          shell.positions.requestPermission().catch(() => this.permissionStatus),
        );
      }
      return this.isGranted;
    },
  );

  /** Opens the phone's settings once, because Android grants this permission only there. An iPhone asks by itself. */
  readonly suggestAlwaysTask = task(this, { policy: 'drop' }, function* (): Flow {
    const { shell, isIOS } = this.use(Native);
    const { isAlwaysSuggested } = this.settings.values;
    if (!shell || isIOS || isAlwaysSuggested || this.permissionStatus !== 'When in Use') return;

    yield* fromPromise(() => this.settings.set({ isAlwaysSuggested: true }));
    if (yield* fromPromise(() => this.use(PhoneDialogs).confirm(ALWAYS))) {
      yield* fromPromise(() => shell.openAppSettings());
    }
  });

  async #explain(): Promise<boolean> {
    const dialogs = this.use(PhoneDialogs);
    const isAccepted =
      (await dialogs.confirm(RATIONALE)) ||
      (!this.settings.values.ignoreGPSPermissions && (await dialogs.confirm(SECOND_CHANCE)));

    await this.settings.set({ permissionRationaleAccepted: isAccepted, ignoreGPSPermissions: !isAccepted });
    return isAccepted;
  }
}
