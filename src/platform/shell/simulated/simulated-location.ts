import type { PermissionState } from '@capacitor/core';
import type { LocationPermission, Position } from '@platform/geolocation/position-source';
import type { LocationPlugins } from '../capacitor/capacitor-positions';

type Background = LocationPlugins['background'];
type WatchOptions = Parameters<Background['start']>[0];
type WatchCallback = Parameters<Background['start']>[1];

/**
 * A phone whose position a test sets. It behaves like the real plugins on Android: they report a failed start only through the
 * callback, stop only a watch from this run of the app, and can ask the user for permission again and again.
 */
export class SimulatedLocation implements LocationPlugins {
  /** The permission that the user gives when asked. A test can also change it later, as in the phone's settings. */
  permission: LocationPermission = 'Always';
  /** How many times the user was asked. */
  questionCount = 0;
  /** Whether location services are on. */
  isOn = true;
  /** Null if the phone cannot find its position. */
  current: Position | null = positionAt(41.8781, -87.6298);

  /** The options of the running watch. */
  watching: WatchOptions | null = null;

  /** The callback of the running watch. Missing if the watch was started before the app was closed. */
  #callback?: WatchCallback;
  /** Runs while a watch is starting. A stop during this time has no effect, as on a real phone. */
  #connecting?: Promise<void>;
  /** The plugin handles one call after another. */
  #lastCall: Promise<unknown> = Promise.resolve();

  constructor(
    readonly isIOS: boolean,
    private readonly isInFront: () => boolean,
  ) {}

  moveTo(latitude: number, longitude: number): void {
    // Give each position a time of its own, even if the test moves the phone very quickly.
    const earliest = (this.current?.time ?? 0) + 1;
    const position = positionAt(latitude, longitude);
    this.current = { ...position, time: Math.max(position.time, earliest) };
    this.#callback?.({ ...this.current, altitude: null, altitudeAccuracy: null, simulated: false });
  }

  /** Acts like a user who closes the app. */
  closeApp(): void {
    if (this.#callback && !this.watching?.url) this.watching = null;
    this.#callback = undefined;
  }

  /** Acts like a user who removes the permission during a watch. */
  revoke(): void {
    this.permission = 'Denied';
    this.#callback?.(undefined, notAuthorized('Permission denied.'));
  }

  readonly background: Background = {
    start: async (options, callback) => {
      this.#inTurn(() => this.#start(options, callback)).catch(() => {});
    },

    stop: () =>
      this.#inTurn(() => {
        if (this.#connecting) throw new Error('Service connection failed');
        if (this.#callback) this.watching = null;
        this.#callback = undefined;
      }),

    updateHeaders: () => this.#inTurn(() => this.#connecting),

    checkPermissions: async () => ({
      location: this.#stateWhen(this.#isGranted),
      backgroundLocation: this.#stateWhen(this.#isGranted && this.permission === 'Always'),
    }),
  };

  readonly foreground: LocationPlugins['foreground'] = {
    getCurrentPosition: async () => {
      await this.foreground.requestPermissions();
      if (!this.#isGranted || !this.current) throw new Error('Location unavailable');

      const { time, bearing: heading, ...coords } = this.current;
      return {
        timestamp: time,
        coords: {
          ...coords,
          heading,
          altitude: null,
          altitudeAccuracy: null,
          magneticHeading: null,
          trueHeading: null,
          headingAccuracy: null,
          course: null,
        },
      };
    },

    checkPermissions: async () => {
      if (!this.isOn) throw new Error('Location services are not enabled.');

      const location = this.#stateWhen(this.#isGranted);
      return { location, coarseLocation: location };
    },

    requestPermissions: async () => {
      const { location } = await this.foreground.checkPermissions();
      if (location === 'prompt' || location === 'prompt-with-rationale') this.questionCount++;
      return this.foreground.checkPermissions();
    },
  };

  async #start(options: WatchOptions, callback: WatchCallback): Promise<void> {
    await aMoment();
    if (this.#callback) return callback(undefined, failure('Service already started', 'ALREADY_STARTED'));
    if (!this.#isGranted) return callback(undefined, notAuthorized('User denied location permission'));
    if (!this.isOn) return callback(undefined, notAuthorized('Location services disabled.'));
    if (!this.isInFront() && !this.isIOS) {
      const message = 'Cannot start background location while the app is in the background.';
      return callback(undefined, failure(message, 'FOREGROUND_SERVICE_START_NOT_ALLOWED'));
    }

    this.#connecting = aMoment().then(() => {
      this.#connecting = undefined;
      this.#callback = callback;
      this.watching = options;
    });
  }

  get #isGranted(): boolean {
    const isAllowed = this.permission === 'Always' || this.permission === 'When in Use';
    return isAllowed && this.questionCount > 0;
  }

  #stateWhen(isGranted: boolean): PermissionState {
    if (isGranted) return 'granted';

    return (['prompt', 'prompt-with-rationale'] as const)[this.questionCount] ?? 'denied';
  }

  #inTurn<T>(work: () => T | Promise<T>): Promise<T> {
    const done = this.#lastCall.then(work);
    this.#lastCall = done.catch(() => {});
    return done;
  }
}

/** Waits long enough for the caller to continue. It uses no timer, because a test may have stopped the clock. */
async function aMoment(): Promise<void> {
  for (let count = 0; count < 20; count++) await Promise.resolve();
}

function notAuthorized(message: string): Error & { code: string } {
  return failure(message, 'NOT_AUTHORIZED');
}

function failure(message: string, code: string): Error & { code: string } {
  return Object.assign(new Error(message), { code });
}

function positionAt(latitude: number, longitude: number): Position {
  return { latitude, longitude, accuracy: 5, speed: null, bearing: null, time: Date.now() };
}
