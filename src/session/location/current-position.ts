import { Router } from '@core/router/router';
import { Service } from '@core/services/service';
import type { Flow, Run } from '@core/tasks/run';
import { spawn } from '@core/tasks/spawn';
import { task } from '@core/tasks/task';
import { fromPromise } from '@core/tasks/waits';
import { CrashLog } from '@platform/error-reports/crash-log';
import type { Flash } from '@platform/flash/flash';
import { FlashMessages } from '@platform/flash/flash-messages';
import { BrowserGeolocation, PositionRefused } from '@platform/geolocation/browser-geolocation';
import type { Coordinates } from '@platform/maps/geometry';
import { Native } from '@platform/shell/native';
import type { PhoneShell } from '@platform/shell/phone-shell';
import { SessionUser } from '../user/session-user';
import { LocationPermissions } from './location-permissions';
import { TrackingSettings } from './tracking-settings';

/** Why there is no position, in words for the user. */
export class PositionError extends Error {}

/**
 * The user or the browser does not allow the position, so do not ask again by yourself: each try would show the same question or
 * message.
 */
export class PositionBlocked extends PositionError {}

const UNABLE = 'Unable to get location';
const PATIENCE_MS = 30_000;

/** Finds the present position of this phone or browser. */
export class CurrentPosition extends Service {
  /**
   * Returns real coordinates, or fails with a `PositionError`. Set `isAutomatic` if the user has not asked for a position: "Don't
   * Ask Again" then holds. The browser's question may stay open for ever. With `takesLateAnswer`, this waits for as long, because
   * another call would make the browser ask again.
   */
  locate({
    isAutomatic = false,
    takesLateAnswer = isAutomatic,
  }: { isAutomatic?: boolean; takesLateAnswer?: boolean } = {}): Run<Coordinates> {
    return spawn(this, function* () {
      const limitMs = takesLateAnswer ? undefined : PATIENCE_MS;
      const { latitude, longitude } = yield* this.getCurrentPositionTask.perform(isAutomatic, limitMs);
      if (latitude === undefined || longitude === undefined) throw new PositionError(UNABLE);

      return { latitude, longitude };
    });
  }

  get isLocatingCurrentPosition(): boolean {
    return this.getCurrentPositionTask.isRunning;
  }

  /** Returns no coordinates if the device has no source of positions. */
  private readonly getCurrentPositionTask = task(
    this,
    function* (isAutomatic: boolean, limitMs?: number): Flow<Partial<Coordinates>> {
      try {
        const { shell } = this.use(Native);
        if (shell) return yield* this.fromPhone(shell, isAutomatic);

        return this.use(BrowserGeolocation).isAvailable ? yield* this.fromBrowser(limitMs) : {};
      } catch (failure) {
        this.use(CrashLog).recordException('error', 'get_current_position_error', failure);
        throw failure instanceof PositionError ? failure : new PositionError(UNABLE, { cause: failure });
      }
    },
  );

  private *fromPhone({ positions }: PhoneShell, isAutomatic: boolean): Flow<Partial<Coordinates>> {
    const settings = this.use(TrackingSettings);
    if (!settings.isLoaded) yield* fromPromise(() => settings.load());

    // Drivers and laborers can undo "Don't Ask Again" beside the GPS status. For all others, asking again is the only way.
    const { isDriver, isLaborer } = this.use(SessionUser);
    const force = !isAutomatic && !isDriver && !isLaborer;
    if (!(yield* this.use(LocationPermissions).showPermissionRationaleDialogTask.perform(force))) {
      throw new PositionBlocked('Permission Rationale not accepted');
    }
    return yield* fromPromise(() => positions.getCurrent());
  }

  private *fromBrowser(limitMs?: number): Flow<Coordinates> {
    const browser = this.use(BrowserGeolocation);
    if (!browser.isSecure)
      throw new PositionError('Browser location only works on secure protocol i.e. https');

    const permission = yield* fromPromise(() => browser.permissionState());
    if (permission === 'denied') throw this.blocked('Geo-location access denied.');

    try {
      return yield* fromPromise(() => browser.getCurrent(limitMs));
    } catch (failure) {
      const isBlocked = permission !== 'granted' && failure instanceof PositionRefused;
      throw isBlocked ? this.blocked(failure.message) : failure;
    }
  }

  private blocked(reason: string): PositionBlocked {
    const notice = this.use(FlashMessages).add({
      message: 'Location tracking has been blocked by your browser. [Enable Location]',
      type: 'warning',
      timeout: 15_000,
      sticky: true,
      linkLabel: 'Help',
      route: 'about.enable-location-tracking',
    });
    this.removeOnNextPage(notice);

    return new PositionBlocked(reason);
  }

  /** Removes the notice when the user leaves the page that asked. That page may still be opening, or may redirect the user. */
  private removeOnNextPage(notice: Flash): void {
    const router = this.use(Router);
    const arriving = router.pending;

    const stop = router.onDidTransition((transition) => {
      // Back and a typed address also replace the history entry, but they do leave the page.
      const isRedirect = transition.replace && transition.intent === 'navigation';
      if (transition === arriving || isRedirect || transition.isQueryOnly) return;

      stop();
      notice.exitMessage();
    });
  }
}
