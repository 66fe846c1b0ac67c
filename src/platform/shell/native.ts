import type { App } from '@core/services/app';
import { Service } from '@core/services/service';
import type { DeviceDescription, PhoneShell } from './phone-shell';

/** Whether the client runs inside the phone shell, and the way to it: `native.shell?.hideSplashScreen()`. */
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
}
