import { Internet } from './internet';

/** Sends nothing. A test sets `respond`, and changes the connection with `changes.emit('OFFLINE')`. */
export class StandInInternet extends Internet {
  readonly requests: { address: string; init?: RequestInit }[] = [];
  reconnectCount = 0;

  respond: (address: string, init?: RequestInit) => Response | Promise<Response> = (address) => {
    throw new TypeError(`Nobody responds at ${address}`);
  };

  async fetch(address: string, init?: RequestInit): Promise<Response> {
    this.requests.push({ address, init });
    return this.respond(address, init);
  }

  reconnect(): void {
    this.reconnectCount += 1;
  }
}
