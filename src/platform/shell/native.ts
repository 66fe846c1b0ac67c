import type { App } from '@core/services/app';
import { Service } from '@core/services/service';
import type { DeviceDescription, PhoneShell } from './phone-shell';

declare global {
  interface Window {
    /** `public/load-watchdog.js` reads this. */
    isApplicationLoaded?: boolean;
  }
}

/** Tells whether the client runs inside the phone shell, and gives access to it: `native.shell?.keepAwake(true)`. */
export class Native extends Service {
  constructor(
    app: App,
    readonly shell: PhoneShell | null = null,
  ) {
    super(app);
  }

  get isNativeApp(): boolean {
    return this.shell !== null;
  }

  get device(): DeviceDescription | null {
    return this.shell?.device ?? null;
  }

  get nativeAppVersion(): string | null {
    return this.shell?.appVersion ?? null;
  }

  get isIOS(): boolean {
    return this.device?.platform === 'ios';
  }

  get isManufacturerSamsung(): boolean {
    return this.device?.manufacturer.toLowerCase() === 'samsung';
  }

  /** Call this when the first screen is ready. It stops the host page's check for a failed start, and hides the splash screen. */
  announceLoaded(): void {
    if (!this.shell) return;

    window.isApplicationLoaded = true;
    // The splash screen disappears after some time anyway.
    this.shell.hideSplashScreen().catch(() => {});
  }
}
