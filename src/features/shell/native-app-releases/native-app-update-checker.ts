import { Service } from '@core/services/service';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { settled } from '@core/tasks/waits';
import type { Maybe } from '@lib/values/presence';
import { FlashMessages } from '@platform/flash/flash-messages';
import { Native } from '@platform/shell/native';
import { NativeAppReleaseLoader } from './native-app-release-loader';

interface PhoneOwner {
  lastDeviceInfo?: Maybe<{ platform?: Maybe<string> }>;
  lastNativeAppVersion?: Maybe<string>;
}

/** Knows the newest build that each store offers, and tells a phone that has an older one. */
export class NativeAppUpdateChecker extends Service {
  private readonly releases = this.use(NativeAppReleaseLoader);

  get latestAvailableAndroidReleaseBuildNumber(): number | null {
    return this.latestIn('androidReleaseDetails');
  }

  get latestAvailableIOSReleaseBuildNumber(): number | null {
    return this.latestIn('iosReleaseDetails');
  }

  /** Whether the phone that somebody last used has an older build than its store offers. */
  hasOldApp({ lastDeviceInfo, lastNativeAppVersion }: PhoneOwner): boolean {
    const platform = lastDeviceInfo?.platform?.toLowerCase();
    const latest =
      platform === 'android'
        ? this.latestAvailableAndroidReleaseBuildNumber
        : platform === 'ios' && this.latestAvailableIOSReleaseBuildNumber;

    return Boolean(lastNativeAppVersion && latest && buildNumberOf(lastNativeAppVersion) < latest);
  }

  readonly checkTask = task(this, { policy: 'drop' }, function* (): Flow {
    const { isIOS, nativeAppVersion } = this.use(Native);
    if ((yield* settled(this.releases.getAll())).state !== 'succeeded') return;

    const installed = buildNumberOf(nativeAppVersion);
    const latest = isIOS
      ? this.latestAvailableIOSReleaseBuildNumber
      : this.latestAvailableAndroidReleaseBuildNumber;
    if (!installed || !latest || installed >= latest) return;

    const message = `A new version of the app is available. Please update it in ${isIOS ? 'the App Store' : 'Google Play'}.`;
    this.use(FlashMessages).add({ message, sticky: true });
  });

  private latestIn(store: 'androidReleaseDetails' | 'iosReleaseDetails'): number | null {
    const available = (this.releases.all.value ?? []).filter(
      (release) => release[store]?.status === 'released',
    );

    return Math.max(0, ...available.map(({ buildNumber }) => buildNumberOf(buildNumber))) || null;
  }
}

/** "2.14.3-rc" is build 2143. */
function buildNumberOf(version: Maybe<string>): number {
  return Number(version?.split('-')[0]?.replaceAll('.', '')) || 0;
}
