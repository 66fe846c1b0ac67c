import type { App } from '@core/services/app';
import { RouterHistory } from './router-history';

/** The browser's history. The route's address is in the part after "#". */
export class HashHistory extends RouterHistory {
  position = storedPosition() ?? 0;

  constructor(app: App) {
    super(app);
    // The browser would restore the scroll position before the screen's rows have arrived.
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

/** Each history entry stores its number. The browser does not tell how many entries Back or Forward has moved. */
function storedPosition(): number | undefined {
  const state: unknown = history.state;
  const position = state && typeof state === 'object' && 'position' in state ? state.position : undefined;
  return typeof position === 'number' ? position : undefined;
}
