import type { App } from '@core/services/app';
import { listen } from '../events/listen';
import { Internet } from './internet';

const PROBE_TIMEOUT = 15_000;
const RETRY_DELAY = 5000;

/** Browsers report "online" in any network. So the connection counts as restored only when the page's own host responds. */
export class BrowserInternet extends Internet {
  #retry?: ReturnType<typeof setTimeout>;
  #probe?: AbortController;

  constructor(app: App) {
    super(app);

    listen(this, 'offline', () => this.#reportOffline());
    listen(this, 'online', () => this.reconnect());
    this.onDestroy(() => this.#stopTrying());

    if (!navigator.onLine) queueMicrotask(() => this.#reportOffline());
  }

  fetch(address: string, init?: RequestInit): Promise<Response> {
    return fetch(address, init);
  }

  reconnect(): void {
    this.#stopTrying();
    const probe = (this.#probe = new AbortController());
    const timeout = setTimeout(() => probe.abort(), PROBE_TIMEOUT);

    this.changes.emit('RECONNECTING');
    this.fetch(location.pathname, { method: 'HEAD', cache: 'no-store', signal: probe.signal })
      .finally(() => clearTimeout(timeout))
      .then(
        () => this.#settle(probe, true),
        () => this.#settle(probe, false),
      );
  }

  #settle(probe: AbortController, hasResponse: boolean): void {
    if (probe !== this.#probe) return;
    if (hasResponse) return this.changes.emit('ONLINE');
    if (!navigator.onLine) return this.changes.emit('OFFLINE');

    this.#retry = setTimeout(() => this.reconnect(), RETRY_DELAY);
    this.changes.emit('LIMITED');
  }

  #reportOffline(): void {
    this.#stopTrying();
    this.changes.emit('OFFLINE');
  }

  #stopTrying(): void {
    clearTimeout(this.#retry);
    this.#probe?.abort();
    this.#probe = undefined;
  }
}
