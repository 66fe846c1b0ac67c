import type { App } from '@core/services/app';
import { listen } from '../events/listen';
import { BrowserStorage } from './browser-storage';

type WebStorage = Pick<Storage, 'getItem' | 'setItem' | 'removeItem'>;

/** The browser's local storage. If it is full or blocked, texts are kept until the page closes. */
export class LocalStorage extends BrowserStorage {
  // A function, because even reading `window.localStorage` throws if storage is blocked.
  readonly #open: () => WebStorage;

  constructor(app: App, open: () => WebStorage = () => window.localStorage) {
    super(app);
    this.#open = open;
    listen(this, 'storage', (event) => this.outsideChanges.emit(event.key));
    // Back can show an old page from the browser's memory. That page has missed all changes, so report
    // that any key may have changed.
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
      // If storage is blocked, there is nothing to remove.
    }
  }
}
