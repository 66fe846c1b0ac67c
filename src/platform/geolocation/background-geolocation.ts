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
  /** Asked for with each delivery, since a new sign-in brings a new token. */
  upload: () => UploadTarget;
}

/**
 * Records the phone's positions and delivers them to the server, until the app is closed. It only does as told: whether and
 * when a user is tracked is not decided here. For use inside the phone shell only.
 */
export class BackgroundGeolocation extends Service {
  @tracked accessor isEnabled = false;

  readonly #shell = this.#requireShell();
  readonly #outbox = new PositionOutbox(this, this.#shell);
  #config?: TrackingConfig;
  /** With which the running watch began. */
  #distanceFilter?: number;
  #logLines: string[] = [];
  #lastChange: Promise<unknown> = Promise.resolve();

  /** Single positions, permission and the state of the location services. */
  readonly source: PositionSource = this.#shell.positions;
  readonly motion = new MotionDetector(this);
  /** The phone gave up a watch by itself. */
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

  /** Comes before everything else. Takes up the positions that an earlier run could not deliver. */
  ready(config: TrackingConfig): Promise<void> {
    return this.#inTurn(async () => {
      if (!this.#config) await this.#outbox.restore();
      this.#config = config;
    });
  }

  /** With another app in front, a running watch changes only once the user is back. */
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

  /** Ends what an earlier run of the app, or the page before a reload, has left on. */
  endLeftover(): Promise<void> {
    return this.#inTurn(async () => {
      // The phone stops only what this run has started, so the watch is taken over first.
      await this.#watch().catch((error: unknown) => this.#note(`nothing taken over: ${String(error)}`));
      await this.#stopWatching();
    });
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

  async #watch(): Promise<void> {
    const { title, message, distanceFilter } = this.#readyConfig;
    // Android shows it for as long as the watch lasts.
    const notice = await this.use(GoogleTranslate).translateInTime({ title, message });

    // A page that was reloaded has left its watch on, and an iPhone keeps one that it has given up.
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

  /** A watch takes its options when it starts, and Android starts none while another app is in front. */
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
