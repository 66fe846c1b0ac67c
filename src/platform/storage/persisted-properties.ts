import type { App } from '@core/services/app';
import { Service } from '@core/services/service';
import { Clock } from '../clock/clock';
import { listen } from '../events/listen';
import { namedStorage } from './named-storage';
import { UiStorage } from './ui-storage';

const WRITE_INTERVAL = 2000;

/** Maps each dotted path to the time at which its value expires. */
class ExpiryStorage extends namedStorage('expiry') {}

interface Write {
  value: unknown;
  lifetime: number | undefined;
}

/**
 * Stores the values of `localStorageProperty`. The first change is written at once, and further ones at most every two seconds.
 */
export class PersistedProperties extends Service {
  readonly #values = this.use(UiStorage);
  readonly #expiries = this.use(ExpiryStorage);
  readonly #pauses = new Map<string, ReturnType<typeof setTimeout>>();
  readonly #heldBack = new Map<string, Write>();

  constructor(app: App) {
    super(app);
    listen(this, 'pagehide', () => this.#flush());
    this.onDestroy(() => this.#flush());
  }

  read(path: string, lifetime: number | undefined): unknown {
    const stored = this.#values.get(path);
    const heldBack = this.#heldBack.get(path);
    if (heldBack) return heldBack.value;
    if (lifetime === undefined || !this.#hasExpired(path)) return stored;

    // Remove it later, because this may run during a render, when nothing may change.
    if (stored !== undefined) queueMicrotask(() => this.#removeIfExpired(path));
    return undefined;
  }

  write(path: string, value: unknown, lifetime: number | undefined): void {
    if (this.#pauses.has(path)) {
      this.#heldBack.set(path, { value, lifetime });
      return;
    }

    this.#store(path, { value, lifetime });
    this.#pauses.set(
      path,
      setTimeout(() => this.#endPause(path), WRITE_INTERVAL),
    );
  }

  #endPause(path: string): void {
    const heldBack = this.#heldBack.get(path);
    this.#pauses.delete(path);
    this.#heldBack.delete(path);

    if (heldBack) this.write(path, heldBack.value, heldBack.lifetime);
  }

  #flush(): void {
    for (const pause of this.#pauses.values()) clearTimeout(pause);
    for (const [path, write] of this.#heldBack) this.#store(path, write);

    this.#pauses.clear();
    this.#heldBack.clear();
  }

  #store(path: string, { value, lifetime }: Write): void {
    if (lifetime !== undefined) this.#expiries.set([path], this.#now + lifetime);
    this.#values.set(path, value);
  }

  #hasExpired(path: string): boolean {
    return this.#now > (this.#expiries.get<number>([path]) ?? 0);
  }

  #removeIfExpired(path: string): void {
    if (!this.#hasExpired(path)) return;

    this.#expiries.remove([path]);
    this.#values.remove(path);
  }

  get #now(): number {
    return this.use(Clock).now().getTime();
  }
}
