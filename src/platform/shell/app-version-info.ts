import type { App } from '@core/services/app';
import { Configuration } from '../configuration/configuration';
import { Native } from './native';

export interface AppVersionInfo {
  nativeAppVersion: string | null;
  /** The hash of the client's build. */
  appVersion: string | null;
}

export function appVersionInfo(app: App): AppVersionInfo {
  return {
    nativeAppVersion: app.use(Native).nativeAppVersion,
    appVersion: /[a-z0-9]{8}$/.exec(app.use(Configuration).APP.version)?.[0] ?? null,
  };
}
