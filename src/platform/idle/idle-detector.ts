import { tracked } from '@core/reactive/tracked';
import type { App } from '@core/services/app';
import { Service } from '@core/services/service';
import { Clock } from '../clock/clock';
import { listen } from '../events/listen';

/** Whether the user has left the device. This base class always says no, unless a test sets it. */
export class IdleDetector extends Service {
  @tracked accessor isUserIdle = false;
  /** How often the user has returned after at least ten minutes. */
  @tracked accessor returnCount = 0;
}

export const IDLE_AFTER = 10 * 60_000;

// "scroll" is missing here, because the page also scrolls by itself.
const SIGNS_OF_LIFE = ['pointermove', 'pointerdown', 'keydown', 'wheel', 'focus'] as const;

export class BrowserIdleDetector extends IdleDetector {
  #timer?: ReturnType<typeof setTimeout>;
  #lastSignAt = this.use(Clock).now().getTime();

  constructor(app: App) {
    super(app);

    for (const type of SIGNS_OF_LIFE)
      listen(this, type, () => this.#wake(), { capture: true, passive: true });
    listen(this, 'visibilitychange', () => !document.hidden && this.#wake(), { capture: true });

    this.onDestroy(() => clearTimeout(this.#timer));
    this.#wake();
  }

  #wake(): void {
    const now = this.use(Clock).now().getTime();
    this.isUserIdle = false;
    // Looks at the clock, because the timer stands still while a phone sleeps.
    if (now - this.#lastSignAt >= IDLE_AFTER) this.returnCount += 1;
    this.#lastSignAt = now;

    clearTimeout(this.#timer);
    this.#timer = setTimeout(() => (this.isUserIdle = true), IDLE_AFTER);
  }
}
