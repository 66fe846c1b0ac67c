import { tracked } from '@core/reactive/tracked';
import { Service } from '@core/services/service';
import { Clock } from '../clock/clock';
import { Native } from '../shell/native';
import type { PhoneShell } from '../shell/phone-shell';
import { MotionDetector } from './motion-detector';
import { PositionOutbox } from './position-outbox';
import type { Position, PositionSource, UploadTarget, WatchOptions } from './position-source';

const LOG_LINES_KEPT = 500;

export interface TrackingConfig extends Omit<WatchOptions, 'uploadWhileClosed'> {
  upload: UploadTarget;
  /** Tracking ends when the application is closed. */
  stopOnTerminate: boolean;
  /** Positions keep coming while the phone stands still. */
  disableStopDetection: boolean;
}

/**
 * Records the phone's positions and delivers them to the server. It only does as told: whether and when a
 * user is tracked is not decided here. For use inside the phone shell only.
 */
export class BackgroundGeolocation extends Service {
  @tracked accessor isEnabled = false;

  readonly #shell = this.#requireShell();
  readonly #outbox = new PositionOutbox(this, this.#shell);
  #config?: TrackingConfig;
  #logLines: string[] = [];
  #lastChange: Promise<unknown> = Promise.resolve();

  /** Single positions, permission and the state of the location services. */
  readonly source: PositionSource = this.#shell.positions;
  readonly motion = new MotionDetector(this);

  get undeliveredCount(): number {
    return this.#outbox.count;
  }

  get log(): string {
    return this.#logLines.join('\n');
  }

  /** Comes before everything else. Takes up the positions that an earlier run could not deliver. */
  ready(config: TrackingConfig): Promise<void> {
    return this.#inTurn(async () => {
      if (!this.#config) await this.#outbox.restore();
      await this.#apply(config);
    });
  }

  setConfig(changes: Partial<TrackingConfig>): Promise<void> {
    return this.#inTurn(() => this.#apply({ ...this.#readyConfig, ...changes }));
  }

  start(): Promise<void> {
    return this.#inTurn(async () => {
      if (!this.isEnabled) await this.#watch();
    });
  }

  /** Also ends a watch that outlived an earlier run of the application. */
  stop(): Promise<void> {
    return this.#inTurn(() => this.#stopWatching());
  }

  /** Sends the waiting positions now. */
  async sync(): Promise<void> {
    await this.#outbox.deliver(this.#readyConfig.upload);
  }

  /** For a logout: stops, and drops what waits, so that it is never sent in the next user's name. */
  reset(): Promise<void> {
    return this.#inTurn(async () => {
      await this.#stopWatching();
      await this.#outbox.clear();
      this.#config = undefined;
      this.#logLines = [];
    });
  }

  async #apply(config: TrackingConfig): Promise<void> {
    this.#config = config;
    if (!this.isEnabled) return;

    // A watch takes its options when it starts.
    await this.source.stopWatching();
    this.isEnabled = false;
    await this.#watch();
  }

  async #watch(): Promise<void> {
    const { title, message, distanceFilter, upload, stopOnTerminate, disableStopDetection } =
      this.#readyConfig;

    await this.source.watch(
      {
        title,
        message,
        distanceFilter: disableStopDetection ? 0 : distanceFilter,
        uploadWhileClosed: stopOnTerminate ? undefined : upload,
      },
      (position) => this.#record(position),
      (error) => this.#note(`no position: ${String(error)}`),
    );
    this.isEnabled = true;
    this.#note('started');
  }

  async #stopWatching(): Promise<void> {
    await this.source.stopWatching();
    this.isEnabled = false;
    this.motion.reset();
    this.#note('stopped');
    await this.#outbox.store().catch((error: unknown) => this.#note(`not stored: ${String(error)}`));
  }

  #record(position: Position): void {
    this.motion.observe(position);
    this.#note(`position within ${Math.round(position.accuracy)} m`);

    this.#outbox.add(position);
    this.sync().catch((error: unknown) =>
      this.#note(`${this.undeliveredCount} undelivered: ${String(error)}`),
    );
  }

  #note(text: string): void {
    const line = `${this.use(Clock).now().toISOString()} ${text}`;
    this.#logLines = [...this.#logLines, line].slice(-LOG_LINES_KEPT);
  }

  /** A stop that overtook a slow start would leave the phone tracking. */
  #inTurn(change: () => Promise<void>): Promise<void> {
    const done = this.#lastChange.then(change);
    this.#lastChange = done.catch(() => {});
    return done;
  }

  get #readyConfig(): TrackingConfig {
    if (!this.#config) throw new Error('Background geolocation has not been made ready');
    return this.#config;
  }

  #requireShell(): PhoneShell {
    const { shell } = this.use(Native);
    if (!shell) throw new Error('Background geolocation exists only inside the phone shell');
    return shell;
  }
}
