import { Service } from '@core/services/service';
import { Listeners } from '../events/listeners';

export type NetworkState = 'ONLINE' | 'OFFLINE' | 'RECONNECTING' | 'LIMITED';

/** Tells whether the browser is online, and sends requests to places other than our server. These contain no access token. */
export abstract class Internet extends Service {
  readonly changes = new Listeners<[state: NetworkState]>();

  abstract fetch(address: string, init?: RequestInit): Promise<Response>;

  /** Tries to connect again. `changes` reports the result. */
  abstract reconnect(): void;

  async fetchJson(address: string, init?: RequestInit): Promise<unknown> {
    const response = await this.fetch(address, init);
    if (!response.ok) throw new Error(`${new URL(address).host} responded with status ${response.status}`);

    return response.json();
  }
}
