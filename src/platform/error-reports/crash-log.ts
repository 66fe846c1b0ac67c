import type { App } from '@core/services/app';
import { Service } from '@core/services/service';
import { NetworkStatus } from '../network/network-status';
import { appVersionInfo } from '../shell/app-version-info';
import { Device } from '../shell/device';
import { Native } from '../shell/native';
import type { PhoneShell } from '../shell/phone-shell';
import { ErrorReports } from './error-reports';

export type LogLevel = 'info' | 'warning' | 'error';

interface UserDetails {
  id: string;
  emailAddress?: string | null;
  mobileNumber?: string | null;
}

/** Tells what happened before the phone shell crashed, and on which phone. If the log itself fails, nobody is told. */
export class CrashLog extends Service {
  constructor(app: App) {
    super(app);
    if (!this.use(Native).isNativeApp) return;

    this.#describeDevice();
    this.onDestroy(
      this.use(NetworkStatus).onNetworkChange((state, connectionType) =>
        this.#setKey('networkState', `${state} - ${connectionType}`),
      ),
    );
  }

  /** Does nothing in a browser. */
  log(level: LogLevel, label: string, data?: unknown): void {
    this.#write((crashLog) => crashLog.log(this.#line(level, label, data)));
  }

  /** In a browser this becomes an error report. */
  recordException(level: LogLevel, label: string, data?: unknown): void {
    if (!this.use(Native).isNativeApp) return this.use(ErrorReports).error(`${level}: ${label}`, data);

    this.#write((crashLog) => crashLog.recordException(this.#line(level, label, data)));
  }

  setUserDetails({ id, emailAddress, mobileNumber }: UserDetails): void {
    this.#write((crashLog) => crashLog.setUserId(id));
    if (emailAddress) this.#setKey('userEmail', emailAddress);
    if (mobileNumber) this.#setKey('userMobileNumber', mobileNumber);
  }

  #describeDevice(): void {
    this.#write(async (crashLog) => crashLog.setKey('deviceId', await this.use(Device).whenIdentified));
    this.#setKey('deviceInfo', JSON.stringify(this.use(Native).device));
    this.#setKey('appVersion', JSON.stringify(appVersionInfo(this.app)));
  }

  #line(level: LogLevel, label: string, data: unknown): string {
    const json = JSON.stringify(this.use(ErrorReports).withoutSecrets(data ?? null), withErrorsAsText);
    return `${level}: ${label} - ${json}`;
  }

  #setKey(key: string, value: string): void {
    this.#write((crashLog) => crashLog.setKey(key, value));
  }

  #write(write: (crashLog: PhoneShell['crashLog']) => Promise<void>): void {
    const { shell } = this.use(Native);
    if (shell) write(shell.crashLog).catch(() => {});
  }
}

/** JSON would write an error as "{}", without its message. */
function withErrorsAsText(_key: string, value: unknown): unknown {
  return value instanceof Error ? String(value) : value;
}
