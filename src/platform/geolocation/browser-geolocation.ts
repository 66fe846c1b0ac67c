import { Service } from '@core/services/service';
import type { Coordinates } from '../maps/geometry';

const OPTIONS: PositionOptions = { enableHighAccuracy: true, timeout: 15_000, maximumAge: 10_000 };

/** The user or the browser does not allow the page to read the position. */
export class PositionRefused extends Error {}

/** Reads the position from the browser. Tests replace this. */
export class BrowserGeolocation extends Service {
  get isAvailable(): boolean {
    return Boolean(globalThis.navigator?.geolocation);
  }

  /** Browsers tell the position only to pages with https, and on the developer's own computer. */
  get isSecure(): boolean {
    return globalThis.isSecureContext;
  }

  /** Returns null if the browser cannot tell. */
  async permissionState(): Promise<PermissionState | null> {
    try {
      return (await navigator.permissions.query({ name: 'geolocation' })).state;
    } catch {
      return null;
    }
  }

  /**
   * Returns the position, or fails after `limitMs`. The browser has a time limit, too, but it does not count the time until
   * the user has given permission.
   */
  getCurrent(limitMs?: number): Promise<Coordinates> {
    return new Promise((resolve, reject) => {
      if (limitMs) setTimeout(() => reject(new Error('No position came in time.')), limitMs);
      navigator.geolocation.getCurrentPosition(
        ({ coords: { latitude, longitude } }) => resolve({ latitude, longitude }),
        ({ code, PERMISSION_DENIED, message }) =>
          reject(code === PERMISSION_DENIED ? new PositionRefused(message) : new Error(message)),
        OPTIONS,
      );
    });
  }
}
