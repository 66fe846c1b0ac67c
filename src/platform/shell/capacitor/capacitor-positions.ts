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
  /** Fails if location services are off and the user has given no permission. */
  async function checkPermission(): Promise<LocationPermission> {
    const { location, backgroundLocation } = await background.checkPermissions();
    if (backgroundLocation === 'always' || backgroundLocation === 'granted') return 'Always';
    if (location === 'granted') return 'When in Use';

    // Ask the other plugin. Only that one knows whether the user has refused or was not asked yet, and whether
    // the position is only approximate.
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
        // Give no `url`. The plugin would go on sending positions there after the application is closed, and nothing could stop
        // it. An iPhone asks for "Always" when the watch starts. On Android, we must ask ourselves.
        { backgroundTitle: title, backgroundMessage: message, distanceFilter, requestPermissions: isIOS },
        (position, error) => {
          if (position) onPosition({ ...position, time: position.time ?? Date.now() });
          else if (!isSettled) refusal = error;
          // Other errors pass, for example at the end of a tunnel.
          else if (error?.code === 'NOT_AUTHORIZED') onEnd(error);
        },
      );

      // `start` does not tell when the watch has started or failed, and a stop before that would have no effect. So
      // wait with this call, which the plugin handles afterwards. It also removes the access token from a watch that
      // an earlier version has started.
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
      // This fails if location services are off.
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
