import { Service } from '@core/services/service';
import type { Coordinates } from '../maps/geometry';

const OPTIONS: PositionOptions = { enableHighAccuracy: true, timeout: 15_000, maximumAge: 10_000 };

/** The user, or the browser for them, does not let the page know. */
export class PositionRefused extends Error {}

/** The browser's own position. Tests replace it. */
export class BrowserGeolocation extends Service {
  get isAvailable(): boolean {
    return Boolean(globalThis.navigator?.geolocation);
  }

  /** Browsers tell the position only to https pages and to the developer's own machine. */
  get isSecure(): boolean {
    return globalThis.isSecureContext;
  }

  /** Null where the browser cannot tell. */
  async permissionState(): Promise<PermissionState | null> {
    try {
      return (await navigator.permissions.query({ name: 'geolocation' })).state;
    } catch {
      return null;
    }
  }

  /** The browser's own limit does not run while its question to the user waits for an answer. This one does. */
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
