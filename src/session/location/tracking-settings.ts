import { tracked } from '@core/reactive/tracked';
import { Service } from '@core/services/service';
import { Native } from '@platform/shell/native';

export interface GPSConfig {
  isTracking: boolean;
  permissionRationaleAccepted: boolean;
  /** Background tracking is on while this is false. */
  stopOnTerminate: boolean;
  continuousTrackingModeToggledOnAt: Date | null;
  backgroundTrackingStartedAt: Date | null;
  /** The user chose "Don't Ask Again". */
  ignoreGPSPermissions: boolean;
  /** The user turned tracking on. It then goes on until its time limit, even without a shift. */
  isOnByRequest: boolean;
  /** The user was led to the phone's settings for the permission "Always". */
  isAlwaysSuggested: boolean;
}

const DEFAULTS: GPSConfig = {
  isTracking: false,
  permissionRationaleAccepted: false,
  stopOnTerminate: true,
  continuousTrackingModeToggledOnAt: null,
  backgroundTrackingStartedAt: null,
  ignoreGPSPermissions: false,
  isOnByRequest: false,
  isAlwaysSuggested: false,
};

/** The settings of location tracking that must survive a restart of the app. The phone keeps them until the user logs out. */
export class TrackingSettings extends Service {
  @tracked accessor values = DEFAULTS;
  @tracked accessor isLoaded = false;

  async load(): Promise<void> {
    const preferences = this.use(Native).shell?.preferences;
    const entries = await Promise.all(
      Object.entries(DEFAULTS).map(async ([key, fallback]) => {
        const text = await preferences?.get(key);
        if (!text) return [key, fallback];

        return [key, typeof fallback === 'boolean' ? text === 'true' : new Date(text)];
      }),
    );

    this.values = Object.fromEntries(entries) as GPSConfig;
    this.isLoaded = true;
  }

  async set(changes: Partial<GPSConfig>): Promise<void> {
    const preferences = this.use(Native).shell?.preferences;
    this.values = { ...this.values, ...changes };

    await Promise.all(
      Object.entries(changes).map(async ([key, value]) =>
        preferences?.set(key, value instanceof Date ? value.toISOString() : String(value ?? '')),
      ),
    );
  }
}
