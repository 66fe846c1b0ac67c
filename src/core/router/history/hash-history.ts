import type { App } from '@core/services/app';
import { RouterHistory } from './router-history';

/** The browser's history, with the route's address in the location hash. */
export class HashHistory extends RouterHistory {
  position = storedPosition() ?? 0;

  constructor(app: App) {
    super(app);
    // A screen's rows arrive after the browser would have restored the scroll position.
    history.scrollRestoration = 'manual';

    const onMove = () => {
      const position = storedPosition();
      this.position = position ?? this.position + 1;
      if (position === undefined) history.replaceState({ position: this.position }, '');
      this.didMove(position !== undefined);
    };
    addEventListener('popstate', onMove);
    this.onDestroy(() => removeEventListener('popstate', onMove));
  }

  get address(): string {
    return location.hash.slice(1) || '/';
  }

  go(steps: number): void {
    history.go(steps);
  }

  protected push(address: string): void {
    this.position += 1;
    history.pushState({ position: this.position }, '', `#${address}`);
  }

  protected replace(address: string): void {
    history.replaceState({ position: this.position }, '', `#${address}`);
  }
}

/** Entries are numbered as they are made, since the browser does not tell how far a move went. */
function storedPosition(): number | undefined {
  const state: unknown = history.state;
  const position = state && typeof state === 'object' && 'position' in state ? state.position : undefined;
  return typeof position === 'number' ? position : undefined;
}
