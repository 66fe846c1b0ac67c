import type { App } from '@core/services/app';
import { listen } from '../events/listen';
import { BrowserStorage } from './browser-storage';

type WebStorage = Pick<Storage, 'getItem' | 'setItem' | 'removeItem'>;

/** The browser's local storage. What it refuses, being full or blocked, is held in memory instead. */
export class LocalStorage extends BrowserStorage {
  // A function, because merely reading `window.localStorage` throws where storage is blocked.
  readonly #open: () => WebStorage;

  constructor(app: App, open: () => WebStorage = () => window.localStorage) {
    super(app);
    this.#open = open;
    listen(this, 'storage', (event) => this.outsideChanges.emit(event.key));
    // A page that Back brings out of the browser's memory was told nothing while it lay there.
    listen(this, 'pageshow', (event) => event.persisted && this.outsideChanges.emit(null));
  }

  override getItem(key: string): string | null {
    try {
      return super.getItem(key) ?? this.#open().getItem(key);
    } catch {
      return null;
    }
  }

  override setItem(key: string, text: string): boolean {
    try {
      this.#open().setItem(key, text);
      super.removeItem(key);
      return true;
    } catch {
      super.setItem(key, text);
      return false;
    }
  }

  override removeItem(key: string): void {
    super.removeItem(key);
    try {
      this.#open().removeItem(key);
    } catch {
      // Blocked storage holds nothing to remove.
    }
  }
}
