import { Internet } from './internet';

/** Reaches nobody. A test sets `answer`, and changes the connection with `changes.emit('OFFLINE')`. */
export class StandInInternet extends Internet {
  readonly requests: { address: string; init?: RequestInit }[] = [];
  reconnectCount = 0;

  answer: (address: string, init?: RequestInit) => Response | Promise<Response> = (address) => {
    throw new TypeError(`Nobody answers at ${address}`);
  };

  async fetch(address: string, init?: RequestInit): Promise<Response> {
    this.requests.push({ address, init });
    return this.answer(address, init);
  }

  reconnect(): void {
    this.reconnectCount += 1;
  }
}
