import { App } from '@capacitor/app';
import { CapacitorHttp } from '@capacitor/core';
import { Geolocation } from '@capacitor/geolocation';
import {
  BackgroundGeolocation,
  type BackgroundGeolocationPermissionStatus,
} from '@capgo/background-geolocation';
import type {
  LocationPermission,
  PositionSource,
  ProviderState,
} from '@platform/geolocation/position-source';
import { subscribe } from './subscribe';

const POSITION_TIMEOUT = 30_000;

export function capacitorPositions(): PositionSource {
  return {
    async getCurrent() {
      const { coords, timestamp } = await Geolocation.getCurrentPosition({
        enableHighAccuracy: true,
        timeout: POSITION_TIMEOUT,
      });
      const { latitude, longitude, accuracy, speed, heading } = coords;
      return { latitude, longitude, accuracy, speed, bearing: heading, time: timestamp };
    },

    watch: ({ title, message, distanceFilter, uploadWhileClosed }, onPosition, onError) =>
      BackgroundGeolocation.start(
        { backgroundTitle: title, backgroundMessage: message, distanceFilter, ...uploadWhileClosed },
        (position, error) => {
          if (position) onPosition({ ...position, time: position.time ?? Date.now() });
          else onError(error);
        },
      ),

    stopWatching: () => BackgroundGeolocation.stop(),

    requestPermission: async () =>
      permissionOf(
        await BackgroundGeolocation.requestPermissions({
          permissions: ['location', 'backgroundLocation', 'notification'],
        }),
      ),

    getProviderState,

    // Location settings are changed outside the application, so each return to it may bring news.
    onProviderChange: (listener) =>
      subscribe(App.addListener('resume', async () => listener(await getProviderState()))),

    // Android holds back the web view's own requests after five minutes in the background.
    async post({ url, headers }, position) {
      const json = { ...headers, 'Content-Type': 'application/json' };
      return (await CapacitorHttp.post({ url, headers: json, data: position })).status;
    },
  };
}

function permissionOf({
  location,
  backgroundLocation,
}: BackgroundGeolocationPermissionStatus): LocationPermission {
  if (backgroundLocation === 'always' || backgroundLocation === 'granted') return 'Always';
  if (backgroundLocation === 'when_in_use' || location === 'granted') return 'When in Use';
  return location === 'denied' ? 'Denied' : 'Not determined';
}

async function getProviderState(): Promise<ProviderState> {
  // The check rejects when location services are switched off.
  const permissions = await Geolocation.checkPermissions().catch(() => null);
  const enabled = permissions !== null;
  const isCoarseOnly = permissions?.coarseLocation === 'granted' && permissions.location !== 'granted';

  return {
    enabled,
    gps: enabled,
    network: enabled,
    accuracyAuthorization: isCoarseOnly ? 'Reduced' : 'Full',
  };
}
