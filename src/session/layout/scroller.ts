import { Router } from '@core/router/router';
import type { Transition } from '@core/router/transition';
import { Service } from '@core/services/service';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { sleep, waitUntil } from '@core/tasks/waits';
import { scrollBodyTo } from '@platform/page/scroll-body-to';

// Views may load more after their route has; this is how long they get to make the page tall enough.
const GROWTH_CHECK_MS = 50;
const GROWTH_CHECKS = 40;

/** Opens every page at its top, but puts a user who comes back to one where they were. */
export class Scroller extends Service {
  readonly #router = this.use(Router);
  readonly #positions = new Map<string, number>();
  #backRoutePath: string | undefined;

  readonly scrollTo = task(this, { policy: 'keepLatest' }, scrollBodyTo);

  private readonly restoreScroll = task(this, { policy: 'restartable' }, function* (): Flow {
    const position = this.scrollForCurrentLocation;
    const reach = () => document.documentElement.scrollHeight - window.innerHeight;

    yield* waitUntil(() => !this.#router.activeSlots.at(-1)?.route?.modelTask?.isRunning);
    for (let check = 0; check < GROWTH_CHECKS; check++) {
      yield* sleep(GROWTH_CHECK_MS);
      if (reach() >= position) break;
    }

    this.#backRoutePath = undefined;

    // Someone who has begun to scroll meanwhile is not pulled away.
    if (window.scrollY === 0) yield* this.scrollTo.perform(position);
  });

  /** The current page's hash without its query. */
  get locationHash(): string {
    return `#${this.#router.current?.path ?? ''}`;
  }

  get scrollForCurrentLocation(): number {
    return this.#positions.get(this.locationHash) ?? 0;
  }

  /** How far down the user was on the page that they are returning to. */
  get returnPosition(): number {
    return this.#positions.get(this.#backRoutePath ?? '') ?? 0;
  }

  /** The user is returning to a page that they had scrolled down, so its list must be as long again. */
  get hasBackTransition(): boolean {
    return this.returnPosition > 0;
  }

  start(): void {
    this.onDestroy(this.#router.addGate((transition) => this.#willLeave(transition)));
    this.onDestroy(this.#router.onDidTransition((transition) => this.#didArrive(transition)));
  }

  /** Makes the link that is about to be followed count as Back does. */
  initiateBackTransitionForRoute(href: string): void {
    this.#backRoutePath = href.split('?')[0];
  }

  #willLeave({ from, to, intent, isQueryOnly }: Transition): void {
    if (isQueryOnly) return;

    // A page that is left before it was restored is still owed its old position.
    if (from && !this.restoreScroll.isRunning) this.#positions.set(this.locationHash, window.scrollY);
    this.restoreScroll.cancelAll();

    const hash = `#${to.path}`;
    this.#backRoutePath = intent === 'history' || this.#backRoutePath === hash ? hash : undefined;
  }

  #didArrive({ isQueryOnly }: Transition): void {
    if (isQueryOnly) return;

    window.scrollTo(0, 0);
    if (this.hasBackTransition) this.restoreScroll.start();
  }
}
