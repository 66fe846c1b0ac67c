import { Service } from '@core/services/service';
import { Listeners } from '../events/listeners';

/** Texts under keys. This base keeps them in memory; `LocalStorage` keeps them between visits. Never throws. */
export class BrowserStorage extends Service {
  readonly #items = new Map<string, string>();

  /** Changes made by another tab, with their key; null when any may have changed. */
  readonly outsideChanges = new Listeners<[key: string | null]>();

  getItem(key: string): string | null {
    return this.#items.get(key) ?? null;
  }

  /** Returns false when the text could be kept only until the page closes. */
  setItem(key: string, text: string): boolean {
    this.#items.set(key, text);
    return true;
  }

  removeItem(key: string): void {
    this.#items.delete(key);
  }
}
