import { Router } from '@core/router/router';
import type { Transition } from '@core/router/transition';
import { Service } from '@core/services/service';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { sleep, waitUntil } from '@core/tasks/waits';
import { scrollBodyTo } from '@platform/page/scroll-body-to';

// Views may load more after their route has. So this checks repeatedly whether the page is long enough to scroll to the old
// position.
const GROWTH_CHECK_MS = 50;
const GROWTH_CHECKS = 40;

/** Opens new pages at the top. When the user returns to a page, it opens where they left it. */
export class Scroller extends Service {
  readonly #router = this.use(Router);
  readonly #positions = new Map<string, number>();
  #backRoutePath: string | undefined;

  readonly scrollTo = task(this, { policy: 'keepLatest' }, scrollBodyTo);

  private readonly restorePlace = task(this, { policy: 'restartable' }, function* (leftPath: string): Flow {
    const position = this.scrollForCurrentLocation;
    const reach = () => document.documentElement.scrollHeight - window.innerHeight;

    yield* waitUntil(() => !this.#router.activeSlots.at(-1)?.route?.modelTask?.isRunning);
    for (let check = 0; check < GROWTH_CHECKS; check++) {
      yield* sleep(GROWTH_CHECK_MS);
      if (reach() >= position) break;
    }

    this.#backRoutePath = undefined;

    // If the user has already begun to scroll, leave the page where it is.
    if (position > 0 && window.scrollY === 0) yield* this.scrollTo.perform(position);
    if (document.activeElement?.matches('main')) this.#focusLinkTo(leftPath);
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

  /** Makes the next visit of this link count as going back. */
  initiateBackTransitionForRoute(href: string): void {
    this.#backRoutePath = href.split('?')[0];
  }

  #willLeave({ from, to, intent, isQueryOnly }: Transition): void {
    if (isQueryOnly) return;

    // If the user leaves a page before its old position was restored, keep that position for their next return.
    if (from && (window.scrollY > 0 || !this.restorePlace.isRunning))
      this.#positions.set(this.locationHash, window.scrollY);
    this.restorePlace.cancelAll();

    const hash = `#${to.path}`;
    this.#backRoutePath = intent === 'history' || this.#backRoutePath === hash ? hash : undefined;
  }

  #didArrive({ from, isQueryOnly }: Transition): void {
    if (isQueryOnly) return;

    window.scrollTo(0, 0);
    if (from && this.#backRoutePath) this.restorePlace.start(from.path);
  }

  /** Lets Tab go on from the link that the user had opened, such as a row of a list. */
  #focusLinkTo(path: string): void {
    const links = [...document.querySelectorAll<HTMLAnchorElement>('main a')];
    links.find(({ hash }) => hash.split('?')[0] === `#${path}`)?.focus({ preventScroll: true });
  }
}
