export interface Position {
  latitude: number;
  longitude: number;
  /** In metres. */
  accuracy: number;
  /** In metres a second. */
  speed: number | null;
  bearing: number | null;
  /** In milliseconds since 1970. */
  time: number;
}

export type LocationPermission = 'Always' | 'When in Use' | 'Denied' | 'Not determined' | 'Restricted';

export interface ProviderState {
  /** Whether location services are on. */
  enabled: boolean;
  gps: boolean;
  network: boolean;
  accuracyAuthorization: 'Full' | 'Reduced';
}

export interface WatchOptions {
  /** The title of the notice that Android shows during the watch. */
  title: string;
  message: string;
  /** How many metres the phone must move before it reports the next position. */
  distanceFilter: number;
}

/** Reads positions from the phone. */
export interface PositionSource {
  getCurrent(): Promise<Position>;

  /**
   * Reports positions until the application is closed, also while another app is in front. Fails if the phone refuses. If the
   * phone ends the watch later, calls `onEnd`. Android does not start a watch while another app is in front.
   */
  watch(
    options: WatchOptions,
    onPosition: (position: Position) => void,
    onEnd: (reason: unknown) => void,
  ): Promise<void>;
  /** Ends the watch. If it was started before the application was restarted, it goes on. */
  stopWatching(): Promise<void>;

  /** Reads the permission. The user is not asked. */
  checkPermission(): Promise<LocationPermission>;
  /** Asks the user for permission. After two refusals, the phone does not ask again. */
  requestPermission(): Promise<LocationPermission>;
  getProviderState(): Promise<ProviderState>;
}
