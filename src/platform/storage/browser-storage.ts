import { Service } from '@core/services/service';
import { Listeners } from '../events/listeners';

/**
 * Stores texts under keys. This base class keeps them until the page closes. `LocalStorage` keeps them
 * between visits. It never throws.
 */
export class BrowserStorage extends Service {
  readonly #items = new Map<string, string>();

  /** Reports the key that another tab has changed. Null means that any key may have changed. */
  readonly outsideChanges = new Listeners<[key: string | null]>();

  getItem(key: string): string | null {
    return this.#items.get(key) ?? null;
  }

  /** Returns false if the text will be lost when the page closes. */
  setItem(key: string, text: string): boolean {
    this.#items.set(key, text);
    return true;
  }

  removeItem(key: string): void {
    this.#items.delete(key);
  }
}
