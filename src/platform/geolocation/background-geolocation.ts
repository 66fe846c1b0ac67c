import { tracked } from '@core/reactive/tracked';
import type { App } from '@core/services/app';
import { Service } from '@core/services/service';
import { reaction } from 'mobx';
import { Clock } from '../clock/clock';
import { Listeners } from '../events/listeners';
import { Page } from '../page/page';
import { Native } from '../shell/native';
import type { PhoneShell } from '../shell/phone-shell';
import { GoogleTranslate } from '../translation/google-translate';
import { MotionDetector } from './motion-detector';
import { PositionOutbox, type UploadTarget } from './position-outbox';
import type { Position, PositionSource, WatchOptions } from './position-source';

const LOG_LINES_KEPT = 500;

export interface TrackingConfig extends WatchOptions {
  /** Called before each delivery, because the access token changes with each sign-in. */
  upload: () => UploadTarget;
}

/**
 * Records the phone's positions and sends them to the server until the app is closed. The caller decides whether and when to
 * track a user. Works only inside the phone shell.
 */
export class BackgroundGeolocation extends Service {
  @tracked accessor isEnabled = false;

  readonly #shell = this.#requireShell();
  readonly #outbox = new PositionOutbox(this, this.#shell);
  #config?: TrackingConfig;
  /** The setting with which the running watch has started. */
  #distanceFilter?: number;
  #logLines: string[] = [];
  #lastChange: Promise<unknown> = Promise.resolve();

  /** Reads a single position, the permission, and whether location services are on. */
  readonly source: PositionSource = this.#shell.positions;
  readonly motion = new MotionDetector(this);
  /** Tells that the phone has ended a watch by itself. */
  readonly ends = new Listeners<[reason: unknown]>();

  constructor(app: App) {
    super(app);

    this.onDestroy(
      reaction(
        () => this.use(Page).isHidden,
        () => void this.#inTurn(() => this.#renewWatch()).catch(() => {}),
      ),
    );
  }

  get undeliveredCount(): number {
    return this.#outbox.count;
  }

  get log(): string {
    return this.#logLines.join('\n');
  }

  /** Call this first. It also loads the positions that were not sent before the app was closed. */
  ready(config: TrackingConfig): Promise<void> {
    return this.#inTurn(async () => {
      if (!this.#config) await this.#outbox.restore();
      this.#config = config;
    });
  }

  /** If another app is in front, the change takes effect when the user returns. */
  setDistanceFilter(distanceFilter: number): Promise<void> {
    return this.#inTurn(async () => {
      this.#config = { ...this.#readyConfig, distanceFilter };
      await this.#renewWatch();
    });
  }

  start(): Promise<void> {
    return this.#inTurn(async () => {
      if (!this.isEnabled) await this.#watch();
    });
  }

  stop(): Promise<void> {
    return this.#inTurn(() => this.#stopWatching());
  }

  /** Ends a watch that still runs from before the app was restarted or the page reloaded. */
  endLeftover(): Promise<void> {
    return this.#inTurn(async () => {
      // The phone can stop only a watch that was started since then. So start one first, which replaces the old one.
      await this.#watch().catch((error: unknown) => this.#note(`nothing taken over: ${String(error)}`));
      await this.#stopWatching();
    });
  }

  /** Sends all positions that are still waiting. */
  async sync(): Promise<void> {
    await this.#outbox.deliver(this.#readyConfig.upload);
  }

  /** Call this at logout. Ends the watch and deletes unsent positions, which would otherwise be sent in the next user's name. */
  reset(): Promise<void> {
    return this.#inTurn(async () => {
      await this.#stopWatching();
      await this.#outbox.clear();
      this.#config = undefined;
      this.#logLines = [];
    });
  }

  async #watch(): Promise<void> {
    const { title, message, distanceFilter } = this.#readyConfig;
    // Android shows this notice during the whole watch.
    const notice = await this.use(GoogleTranslate).translateInTime({ title, message });

    // Stop first. After a reload, the old watch still runs, and an iPhone keeps even a watch that it has ended.
    await this.source.stopWatching();
    await this.source.watch(
      { ...notice, distanceFilter },
      (position) => this.#record(position),
      (reason) => this.#end(reason),
    );
    this.isEnabled = true;
    this.#distanceFilter = distanceFilter;
    this.#note('started');
  }

  /**
   * Restarts the watch, because its settings cannot be changed later. Android does not start one while another app is in front.
   */
  async #renewWatch(): Promise<void> {
    const isUnchanged = this.#distanceFilter === this.#config?.distanceFilter;
    if (!this.isEnabled || isUnchanged || this.use(Page).isHidden) return;

    this.isEnabled = false;
    await this.#watch().catch((reason: unknown) => this.ends.emit(reason));
  }

  #end(reason: unknown): void {
    this.#note(`ended by the phone: ${String(reason)}`);

    const tell = () => this.ends.emit(reason);
    this.stop().then(tell, tell);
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

  /** Runs one change after another. Otherwise, a stop could end before a slow start, and the phone would go on tracking. */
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
