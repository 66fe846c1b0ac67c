import { Listeners } from '@platform/events/listeners';
import type {
  LocationPermission,
  Position,
  PositionSource,
  ProviderState,
  UploadTarget,
  WatchOptions,
} from '@platform/geolocation/position-source';

/** Location hardware that goes where it is told. */
export class SimulatedPositions implements PositionSource {
  /** What the user answers when asked. */
  permission: LocationPermission = 'Always';
  /** The server's response to a position. */
  uploadStatus = 201;
  /** Null for a phone that finds no position. */
  current: Position | null = positionAt(41.8781, -87.6298);

  /** The options of the running watch. */
  watching: WatchOptions | null = null;
  readonly uploads: (UploadTarget & { position: Position })[] = [];

  readonly #isConnected: () => boolean;
  readonly #providerChanges = new Listeners<[ProviderState]>();
  #provider: ProviderState = { enabled: true, gps: true, network: true, accuracyAuthorization: 'Full' };
  #onPosition?: (position: Position) => void;

  constructor(isConnected: () => boolean) {
    this.#isConnected = isConnected;
  }

  moveTo(latitude: number, longitude: number): void {
    // No two places at the same moment, however fast a test drives.
    const earliest = (this.current?.time ?? 0) + 1;
    const position = positionAt(latitude, longitude);
    this.current = { ...position, time: Math.max(position.time, earliest) };
    this.#onPosition?.(this.current);
  }

  changeProvider(changes: Partial<ProviderState>): void {
    this.#provider = { ...this.#provider, ...changes };
    this.#providerChanges.emit(this.#provider);
  }

  readonly onProviderChange = this.#providerChanges.add;

  async getProviderState(): Promise<ProviderState> {
    return this.#provider;
  }

  async requestPermission(): Promise<LocationPermission> {
    return this.permission;
  }

  async getCurrent(): Promise<Position> {
    this.#requirePermission();
    if (!this.current) throw new Error('Location unavailable');
    return this.current;
  }

  async watch(options: WatchOptions, onPosition: (position: Position) => void): Promise<void> {
    this.#requirePermission();
    if (this.watching) throw new Error('Location tracking has already started');

    this.watching = options;
    this.#onPosition = onPosition;
  }

  async stopWatching(): Promise<void> {
    this.watching = null;
    this.#onPosition = undefined;
  }

  async post(target: UploadTarget, position: Position): Promise<number> {
    if (!this.#isConnected()) throw new Error('The phone has no connection');

    if (this.uploadStatus < 300) this.uploads.push({ ...target, position });
    return this.uploadStatus;
  }

  #requirePermission(): void {
    if (this.permission !== 'Always' && this.permission !== 'When in Use') {
      throw new Error('Location permission denied');
    }
  }
}

function positionAt(latitude: number, longitude: number): Position {
  return { latitude, longitude, accuracy: 5, speed: null, bearing: null, time: Date.now() };
}
