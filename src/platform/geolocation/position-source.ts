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

export interface WatchOptions {
  /** The notification that Android shows for as long as it watches. */
  title: string;
  message: string;
  /** Metres that the phone must move before the next position. */
  distanceFilter: number;
}

/** The phone's location hardware. */
export interface PositionSource {
  getCurrent(): Promise<Position>;

  /**
   * Watches with another app in front too, until the application is closed. Rejects when the phone will not, and calls
   * `onEnd` when it gives up later. Android begins no watch while another app is in front.
   */
  watch(
    options: WatchOptions,
    onPosition: (position: Position) => void,
    onEnd: (reason: unknown) => void,
  ): Promise<void>;
  /** Ends a watch of this run of the application. That of an earlier one goes on. */
  stopWatching(): Promise<void>;

  /** Reads the permission without asking for it. */
  checkPermission(): Promise<LocationPermission>;
  /** A phone that was refused twice asks no more. */
  requestPermission(): Promise<LocationPermission>;
  getProviderState(): Promise<ProviderState>;
}
