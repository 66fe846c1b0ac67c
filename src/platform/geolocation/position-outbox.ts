import { Owner } from '@core/services/owner';
import { task } from '@core/tasks/task';
import { fromPromise, settled, sleep } from '@core/tasks/waits';
import { range } from '@lib/lists/range';
import { reaction } from 'mobx';
import { Page } from '../page/page';
import type { PhoneShell } from '../shell/phone-shell';
import { parseJsonObject } from '../storage/json';
import type { Position } from './position-source';

const STORE_PAUSE_MS = 5000;
const DELIVERIES_PER_STORE = 50;
const BUNDLE_LENGTH = 100;

// Together, they hold about one working day of positions without a connection.
const PREFERENCE_KEYS = range(0, 49).map((index) => `undeliveredPositions${index || ''}`);

// The server will never accept a position after one of these. Drop it, so that the next ones can be sent.
const REFUSED_FOR_GOOD = [400, 409, 422];

export interface UploadTarget {
  url: string;
  headers: Record<string, string>;
}

/** Positions that are stored together. With many small bundles, a new position does not store thousands of older ones again. */
interface Bundle {
  key: string;
  positions: Position[];
}

/**
 * Positions that wait to be sent, oldest first. They are kept without a connection, and when the app is restarted. After a
 * restart, the positions of the last few seconds may be missing or be sent twice.
 */
export class PositionOutbox extends Owner {
  readonly #shell: PhoneShell;
  #bundles: readonly Bundle[] = [];
  readonly #storedTexts = new Map<string, string>();
  #delivery?: Promise<void>;

  /** If the positions cannot be stored now, the next position tries again. */
  readonly #storeSoonTask = task(this, { policy: 'drop' }, function* () {
    yield* sleep(STORE_PAUSE_MS);
    yield* settled(fromPromise(() => this.store()));
  });

  constructor(owner: Owner, shell: PhoneShell) {
    super(owner.app);
    this.#shell = shell;

    owner.onDestroy(() => this.destroy());
    this.onDestroy(
      reaction(
        () => this.use(Page).isHidden,
        () => void this.store().catch(() => {}),
      ),
    );
  }

  get count(): number {
    return this.#bundles.reduce((sum, { positions }) => sum + positions.length, 0);
  }

  async restore(): Promise<void> {
    const bundles = await Promise.all(PREFERENCE_KEYS.map((key) => this.#read(key)));
    const timeOf = ({ positions }: Bundle) => positions[0]?.time ?? 0;

    this.#bundles = bundles
      .filter(({ positions }) => positions.length > 0)
      .toSorted((a, b) => timeOf(a) - timeOf(b));
  }

  add(position: Position): void {
    const last = this.#bundles.at(-1);
    const bundle = last && last.positions.length < BUNDLE_LENGTH ? last : this.#addBundle();

    bundle.positions.push(position);
    this.#storeSoonTask.start();
  }

  async clear(): Promise<void> {
    // Empty the bundles, too, because a running `store` may still write them.
    for (const bundle of this.#bundles) bundle.positions = [];
    this.#bundles = [];
    this.#storedTexts.clear();

    const { preferences } = this.#shell;
    await Promise.all(
      PREFERENCE_KEYS.map(async (key) => (await preferences.get(key)) && preferences.set(key, '')),
    );
  }

  async store(): Promise<void> {
    for (const { key, positions } of this.#bundles) {
      const text = positions.length > 0 ? JSON.stringify({ positions }) : '';
      if (text === this.#storedText(key)) continue;

      await this.#shell.preferences.set(key, text);
      this.#storedTexts.set(key, text);
    }

    this.#bundles = this.#bundles.filter(
      ({ key, positions }) => positions.length > 0 || this.#storedText(key),
    );
  }

  /** Sends all waiting positions. If that is already happening, waits for it. Fails at the first position that cannot be sent. */
  deliver(target: () => UploadTarget): Promise<void> {
    return (this.#delivery ??= this.#sendAll(target).finally(() => (this.#delivery = undefined)));
  }

  async #sendAll(target: () => UploadTarget): Promise<void> {
    for (let sent = 1, next = this.#oldest; next; sent++, next = this.#oldest) {
      const { url, headers } = target();
      const { status } = await this.#shell.fetch(url, {
        method: 'POST',
        headers,
        body: JSON.stringify(next),
      });
      if (status >= 300 && !REFUSED_FOR_GOOD.includes(status)) {
        throw new Error(`The server responded to a position with status ${status}`);
      }

      this.#remove(next);
      if (sent % DELIVERIES_PER_STORE === 0) await this.store();
    }
  }

  get #oldest(): Position | undefined {
    return this.#bundles.find(({ positions }) => positions.length > 0)?.positions[0];
  }

  /** Does nothing if the position was removed meanwhile, by a logout or to make room. */
  #remove(position: Position): void {
    this.#bundles.find(({ positions }) => positions[0] === position)?.positions.shift();
    this.#storeSoonTask.start();
  }

  /** Adds an empty bundle. If there are too many, removes the oldest. */
  #addBundle(): Bundle {
    const isFull = this.#bundles.length === PREFERENCE_KEYS.length;
    const kept = isFull ? this.#bundles.slice(1) : this.#bundles;
    const [key = ''] = PREFERENCE_KEYS.filter((each) => kept.every((bundle) => bundle.key !== each));

    const bundle = { key, positions: [] };
    this.#bundles = [...kept, bundle];
    return bundle;
  }

  #storedText(key: string): string {
    return this.#storedTexts.get(key) ?? '';
  }

  async #read(key: string): Promise<Bundle> {
    const text = (await this.#shell.preferences.get(key)) ?? '';
    this.#storedTexts.set(key, text);

    const positions = parseJsonObject(text)?.positions;
    return { key, positions: Array.isArray(positions) ? positions : [] };
  }
}
