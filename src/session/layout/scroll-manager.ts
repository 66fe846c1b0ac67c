import { tracked } from '@core/reactive/tracked';
import type { App } from '@core/services/app';
import { Service } from '@core/services/service';
import { task } from '@core/tasks/task';
import { sleep } from '@core/tasks/waits';
import { listen } from '@platform/events/listen';

const LINGER_MS = 1500;

/** Drives the floating button that jumps to the top or the bottom of a long page. */
export class ScrollManager extends Service {
  @tracked accessor showScrollButton = false;
  @tracked accessor isNearBottom = false;

  /** Stays true for a moment after the scrolling, so that the user can reach the button. */
  @tracked accessor isScrolling = false;

  constructor(app: App) {
    super(app);
    listen(this, 'scroll', () => this.#onScroll(), { passive: true });
  }

  scrollToTop(): void {
    window.scrollTo({ top: 0, behavior: 'smooth' });
  }

  scrollToBottom(): void {
    window.scrollTo({ top: document.documentElement.scrollHeight, behavior: 'smooth' });
  }

  private readonly noteScrolling = task(this, { policy: 'restartable' }, function* () {
    this.isScrolling = true;
    yield* sleep(LINGER_MS);
    this.isScrolling = false;
  });

  #onScroll(): void {
    this.noteScrolling.start();

    const reach = document.documentElement.scrollHeight - window.innerHeight;
    const scrolledPercent = (window.scrollY * 100) / reach;
    const remainingPercent = 100 - scrolledPercent;

    this.showScrollButton = reach > 0 && scrolledPercent > 5 && remainingPercent > 5;
    this.isNearBottom = reach > 0 && remainingPercent <= 30;
  }
}
