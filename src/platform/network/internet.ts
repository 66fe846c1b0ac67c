import { Service } from '@core/services/service';
import { Listeners } from '../events/listeners';

export type NetworkState = 'ONLINE' | 'OFFLINE' | 'RECONNECTING' | 'LIMITED';

/** The browser's connection, and requests outside the JSON:API. Nothing adds the access token to these. */
export abstract class Internet extends Service {
  readonly changes = new Listeners<[state: NetworkState]>();

  abstract fetch(address: string, init?: RequestInit): Promise<Response>;

  /** Tries the connection again; the outcome arrives as a change. */
  abstract reconnect(): void;

  async fetchJson(address: string, init?: RequestInit): Promise<unknown> {
    const response = await this.fetch(address, init);
    if (!response.ok) throw new Error(`${new URL(address).host} responded with status ${response.status}`);

    return response.json();
  }
}
