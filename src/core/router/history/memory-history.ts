import type { App } from '@core/services/app';
import { RouterHistory } from './router-history';

/** A history for applications without an address bar, such as in tests. */
export class MemoryHistory extends RouterHistory {
  entries: string[];
  position = 0;

  constructor(app: App, address = '/') {
    super(app);
    this.entries = [address];
  }

  get address(): string {
    return this.entries[this.position] ?? '/';
  }

  go(steps: number): void {
    if (this.entries[this.position + steps] === undefined) return;
    this.position += steps;
    queueMicrotask(() => this.didMove(true));
  }

  /** Acts like a user who types an address. */
  enter(address: string): void {
    this.push(address);
    this.didMove(false);
  }

  protected push(address: string): void {
    this.position += 1;
    this.entries = [...this.entries.slice(0, this.position), address];
  }

  protected replace(address: string): void {
    this.entries = this.entries.with(this.position, address);
  }
}
