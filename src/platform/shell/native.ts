import type { App } from '@core/services/app';
import { Service } from '@core/services/service';
import type { DeviceDescription, PhoneShell } from './phone-shell';

declare global {
  interface Window {
    /** Read by `public/load-watchdog.js`. */
    isApplicationLoaded?: boolean;
  }
}

/** Whether the client runs inside the phone shell, and the way to it: `native.shell?.keepAwake(true)`. */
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

  /** Calls off the host page's watchdog and uncovers the first screen. */
  announceLoaded(): void {
    if (!this.shell) return;

    window.isApplicationLoaded = true;
    // The splash screen also leaves by itself.
    this.shell.hideSplashScreen().catch(() => {});
  }
}
