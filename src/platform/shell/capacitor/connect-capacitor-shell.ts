import { FileOpener } from '@capacitor-community/file-opener';
import { KeepAwake } from '@capacitor-community/keep-awake';
import { FirebaseCrashlytics } from '@capacitor-firebase/crashlytics';
import { ActionSheet } from '@capacitor/action-sheet';
import { App } from '@capacitor/app';
import { AppLauncher } from '@capacitor/app-launcher';
import { CapacitorHttp, registerPlugin } from '@capacitor/core';
import { Device } from '@capacitor/device';
import { Dialog } from '@capacitor/dialog';
import { Directory, Filesystem } from '@capacitor/filesystem';
import { Geolocation } from '@capacitor/geolocation';
import { Haptics, NotificationType } from '@capacitor/haptics';
import { Network } from '@capacitor/network';
import { Preferences } from '@capacitor/preferences';
import { Share } from '@capacitor/share';
import { SplashScreen } from '@capacitor/splash-screen';
import { BatteryOptimization } from '@capawesome-team/capacitor-android-battery-optimization';
import { BackgroundGeolocation } from '@capgo/background-geolocation';
import { Printer } from '@capgo/capacitor-printer';
import { AndroidSettings, IOSSettings, NativeSettings } from 'capacitor-native-settings';
import type { PhoneShell } from '../phone-shell';
import { capacitorCamera } from './capacitor-camera';
import { capacitorPositions } from './capacitor-positions';
import { capacitorPush } from './capacitor-push';
import { subscribe } from './subscribe';

const HAPTIC_PATTERNS = {
  success: NotificationType.Success,
  warning: NotificationType.Warning,
  error: NotificationType.Error,
};

/** A plugin of our own. docs/deployment.md has its code for the phone. */
const PowerSaver = registerPlugin<{ isOn(): Promise<{ isOn: boolean }> }>('PowerSaver');

/**
 * Ends a request that gets no response. Android would wait for ever, and the driver's next positions wait for it.
 */
const TIME_LIMITS = { connectTimeout: 60_000, readTimeout: 60_000 };

const DIRECTORIES = { documents: Directory.Documents, cache: Directory.Cache };

/** Connects to the real phone. It contains no rules, because tests cannot run it. */
export async function connectCapacitorShell(): Promise<PhoneShell> {
  const [{ platform, model, manufacturer, name, osVersion }, { build }] = await Promise.all([
    Device.getInfo(),
    App.getInfo(),
  ]);
  const isIOS = platform === 'ios';

  async function openUrl(url: string): Promise<void> {
    const { completed } = await AppLauncher.openUrl({ url });
    if (!completed) throw new Error('No app on this phone opens the address');
  }

  return {
    device: { platform: isIOS ? 'ios' : 'android', model, manufacturer, name, osVersion },
    appVersion: build,

    getDeviceId: async () => (await Device.getId()).identifier,
    getLanguageTag: async () => (await Device.getLanguageTag()).value,

    hideSplashScreen: () => SplashScreen.hide(),
    keepAwake: (isOn) => (isOn ? KeepAwake.keepAwake() : KeepAwake.allowSleep()),
    vibrate: (pattern) => Haptics.notification({ type: HAPTIC_PATTERNS[pattern] }),
    print: (jobName) => Printer.printWebView({ name: jobName }),

    async openAppSettings() {
      await NativeSettings.open({
        optionAndroid: AndroidSettings.ApplicationDetails,
        optionIOS: IOSSettings.App,
      });
    },

    async fetch(url, { method, headers, body }) {
      const request = { url, method, headers: Object.fromEntries(new Headers(headers)), data: body };
      const response = await CapacitorHttp.request({ ...request, ...TIME_LIMITS });

      // If the response is `application/json`, the plugin has already parsed it.
      const text = typeof response.data === 'string' ? response.data : JSON.stringify(response.data);
      return new Response(text || null, { status: response.status, headers: response.headers });
    },

    async share(content) {
      await Share.share(content);
    },

    preferences: {
      get: async (key) => (await Preferences.get({ key })).value,
      set: (key, value) => Preferences.set({ key, value }),
      clear: () => Preferences.clear(),
    },

    dialogs: {
      alert: (notice) => Dialog.alert(notice),
      confirm: async (question) => (await Dialog.confirm(question)).value,
      choose: async (title, options) =>
        (
          await ActionSheet.showActions({
            title,
            options: options.map((text) => ({ title: text })),
            cancelable: true,
          })
        ).index,
    },

    network: {
      getStatus: () => Network.getStatus(),
      onChange: (listener) => subscribe(Network.addListener('networkStatusChange', listener)),
    },

    launcher: {
      openUrl,
      canOpenUrl: async (url) => (await AppLauncher.canOpenUrl({ url })).value,
      async navigateTo(latitude, longitude) {
        const point = `${latitude},${longitude}`;
        if (isIOS) return openUrl(`maps://?daddr=${point}`);

        // Some maps apps for Android cannot show directions. All of them can show a place.
        await openUrl(`google.navigation:q=${point}`).catch(() => openUrl(`geo:0,0?q=${point}`));
      },
      onAppLink: (listener) => subscribe(App.addListener('appUrlOpen', ({ url }) => listener(url))),
    },

    files: {
      write: async (path, data, directory) =>
        (await Filesystem.writeFile({ path, data, directory: DIRECTORIES[directory], recursive: true })).uri,

      async copyToDownloads(from) {
        const to = `Download/${from.slice(from.lastIndexOf('/') + 1)}`;
        return (await Filesystem.copy({ from, to, toDirectory: Directory.ExternalStorage })).uri;
      },

      open: (filePath) => FileOpener.open({ filePath }),
    },

    crashLog: {
      log: (message) => FirebaseCrashlytics.log({ message }),
      recordException: (message) => FirebaseCrashlytics.recordException({ message }),
      setKey: (key, value) => FirebaseCrashlytics.setCustomKey({ key, value, type: 'string' }),
      setUserId: (userId) => FirebaseCrashlytics.setUserId({ userId }),
    },

    battery: {
      isIgnoringOptimizations: async () =>
        isIOS || !(await BatteryOptimization.isBatteryOptimizationEnabled()).enabled,
      openOptimizationSettings: () => BatteryOptimization.openBatteryOptimizationSettings(),
      isInPowerSaverMode: async () => (await PowerSaver.isOn().catch(() => null))?.isOn ?? null,
    },

    camera: capacitorCamera(),
    push: capacitorPush(),
    positions: capacitorPositions({ isIOS, foreground: Geolocation, background: BackgroundGeolocation }),
  };
}
