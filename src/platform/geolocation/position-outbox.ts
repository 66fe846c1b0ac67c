import type { PhoneShell } from '../shell/phone-shell';
import { parseJsonObject } from '../storage/json';
import type { Position, UploadTarget } from './position-source';

const PREFERENCE_KEY = 'undeliveredPositions';

// About a working day's driving without a connection.
const MAX_POSITIONS = 5000;

// The server will never take a position that it answers this way, and it must not block those behind it.
const REFUSED_FOR_GOOD = [400, 409, 422];

/** Positions on their way to the server, oldest first. They survive a lost connection and a restart. */
export class PositionOutbox {
  readonly #shell: PhoneShell;
  #positions: Position[] = [];
  #delivery?: Promise<void>;

  constructor(shell: PhoneShell) {
    this.#shell = shell;
  }

  get count(): number {
    return this.#positions.length;
  }

  async restore(): Promise<void> {
    const stored = parseJsonObject(await this.#shell.preferences.get(PREFERENCE_KEY))?.positions;
    this.#positions = Array.isArray(stored) ? stored : [];
  }

  async add(position: Position): Promise<void> {
    this.#positions = [...this.#positions, position].slice(-MAX_POSITIONS);
    await this.#persist();
  }

  async clear(): Promise<void> {
    this.#positions = [];
    await this.#persist();
  }

  /** Sends what waits, or joins the delivery under way. Rejects at the first position that does not get through. */
  deliver(target: UploadTarget): Promise<void> {
    return (this.#delivery ??= this.#sendAll(target).finally(() => (this.#delivery = undefined)));
  }

  async #sendAll(target: UploadTarget): Promise<void> {
    for (let next = this.#positions[0]; next; next = this.#positions[0]) {
      const status = await this.#shell.positions.post(target, next);
      if (status >= 300 && !REFUSED_FOR_GOOD.includes(status)) {
        throw new Error(`The server answered a position with status ${status}`);
      }

      this.#positions = this.#positions.filter((position) => position !== next);
      await this.#persist();
    }
  }

  #persist(): Promise<void> {
    return this.#shell.preferences.set(PREFERENCE_KEY, JSON.stringify({ positions: this.#positions }));
  }
}
