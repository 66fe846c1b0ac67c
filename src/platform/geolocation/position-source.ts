import type { Unsubscribe } from '../events/listeners';

export interface Position {
  latitude: number;
  longitude: number;
  /** Metres. */
  accuracy: number;
  /** Metres a second. */
  speed: number | null;
  bearing: number | null;
  /** Milliseconds since the epoch. */
  time: number;
}

export type LocationPermission = 'Always' | 'When in Use' | 'Denied' | 'Not determined' | 'Restricted';

export interface ProviderState {
  /** Location services are switched on. */
  enabled: boolean;
  gps: boolean;
  network: boolean;
  accuracyAuthorization: 'Full' | 'Reduced';
}

export interface UploadTarget {
  url: string;
  headers: Record<string, string>;
}

export interface WatchOptions {
  /** The notification that Android shows for as long as it watches. */
  title: string;
  message: string;
  /** Metres that the phone must move before the next position. */
  distanceFilter: number;
  /** The phone also posts each position there by itself, and goes on after the application is closed. */
  uploadWhileClosed?: UploadTarget;
}

/** The phone's location hardware. */
export interface PositionSource {
  getCurrent(): Promise<Position>;

  watch(
    options: WatchOptions,
    onPosition: (position: Position) => void,
    onError: (error: unknown) => void,
  ): Promise<void>;
  stopWatching(): Promise<void>;

  requestPermission(): Promise<LocationPermission>;
  getProviderState(): Promise<ProviderState>;
  onProviderChange(listener: (state: ProviderState) => void): Unsubscribe;

  /** A request that also works in the background. Returns its HTTP status, and rejects without a response. */
  post(target: UploadTarget, position: Position): Promise<number>;
}
