import type { GeolocationPlugin } from '@capacitor/geolocation';
import type { BackgroundGeolocationPlugin } from '@capgo/background-geolocation';
import type { LocationPermission, PositionSource } from '@platform/geolocation/position-source';

const POSITION_TIMEOUT = 30_000;

export interface LocationPlugins {
  isIOS: boolean;
  foreground: Pick<GeolocationPlugin, 'getCurrentPosition' | 'checkPermissions' | 'requestPermissions'>;
  background: Pick<BackgroundGeolocationPlugin, 'start' | 'stop' | 'updateHeaders' | 'checkPermissions'>;
}

export function capacitorPositions({ isIOS, foreground, background }: LocationPlugins): PositionSource {
  /** Fails while location services are off and the permission is missing. */
  async function checkPermission(): Promise<LocationPermission> {
    const { location, backgroundLocation } = await background.checkPermissions();
    if (backgroundLocation === 'always' || backgroundLocation === 'granted') return 'Always';
    if (location === 'granted') return 'When in Use';

    // Only this plugin tells a refusal from a question not yet asked, and knows of an approximate position.
    const state = await foreground.checkPermissions();
    if (state.coarseLocation === 'granted') return 'When in Use';
    return state.location === 'prompt' ? 'Not determined' : 'Denied';
  }

  return {
    async getCurrent() {
      const { coords, timestamp } = await foreground.getCurrentPosition({
        enableHighAccuracy: true,
        timeout: POSITION_TIMEOUT,
      });
      const { latitude, longitude, accuracy, speed, heading } = coords;
      return { latitude, longitude, accuracy, speed, bearing: heading, time: timestamp };
    },

    async watch({ title, message, distanceFilter }, onPosition, onEnd) {
      let isSettled = false;
      let refusal: unknown;

      await background.start(
        // Without a `url`: the plugin would go on posting there after the application is closed, and nothing could end it.
        // An iPhone asks for "Always" as the watch starts; on Android that question is ours.
        { backgroundTitle: title, backgroundMessage: message, distanceFilter, requestPermissions: isIOS },
        (position, error) => {
          if (position) onPosition({ ...position, time: position.time ?? Date.now() });
          else if (!isSettled) refusal = error;
          // Others are passing, as in a tunnel.
          else if (error?.code === 'NOT_AUTHORIZED') onEnd(error);
        },
      );

      // The plugin's promise tells neither success nor failure, and a stop that comes before both is lost. This call waits
      // for them. It also takes the access token from a watch that an earlier version has left behind.
      await background.updateHeaders({ headers: {} });
      isSettled = true;
      if (refusal) throw refusal;
    },

    stopWatching: () => background.stop(),

    checkPermission,

    async requestPermission() {
      await foreground.requestPermissions({ permissions: ['location'] });
      return checkPermission();
    },

    async getProviderState() {
      // The check rejects when location services are switched off.
      const permissions = await foreground.checkPermissions().catch(() => null);
      const enabled = permissions !== null;
      const isCoarseOnly = permissions?.coarseLocation === 'granted' && permissions.location !== 'granted';

      return {
        enabled,
        gps: enabled,
        network: enabled,
        accuracyAuthorization: isCoarseOnly ? 'Reduced' : 'Full',
      };
    },
  };
}
