import type { Transition } from '@core/router/transition';
import { TransitionPresenter } from '@core/router/transition-presenter';
import { Page } from '@platform/page/page';
import { prefersReducedMotion } from '@platform/page/scroll-body-to';
import { playSwap, type Swap, type SwapSide } from '@ui/motion/swap-animations';
import { flushSync } from 'react-dom';
import { routeAnimation } from './route-animation';

const NARROW_UP_TO_PX = 768;
const ROOT = { old: 'root', new: 'root' };
/** Each header has a name of its own. Under one name, the old header would jump to the place of the new one, and take its width. */
const HEADER = { old: 'old-page-header', new: 'new-page-header' };

/** Animates between pictures of the old and the new page, so that only one of them is ever mounted. */
export class AnimatedPresenter extends TransitionPresenter {
  #header: HTMLElement | null = null;
  /** Whether the browser has failed to take its pictures. Each further attempt would hold the next page back for four seconds. */
  #hasTimedOut = false;

  override present({ from, to, isQueryOnly }: Transition, swap: () => void): void {
    const animation = routeAnimation(from?.name, to.name, this.use(Page).width <= NARROW_UP_TO_PX);
    const canAnimate = 'startViewTransition' in document && !this.#hasTimedOut && !prefersReducedMotion();
    if (!animation || isQueryOnly || !canAnimate) return swap();

    const { page, header } = animation;
    this.#nameHeader(header && HEADER.old);

    const viewTransition = document.startViewTransition(() => {
      flushSync(swap);
      this.#nameHeader(header && HEADER.new);
    });

    const animate = async () => {
      await viewTransition.ready;
      const playing = [...play(ROOT, page), ...(header ? play(HEADER, header) : [])];

      // Otherwise, the end state of the old picture would also apply to the next transition.
      await viewTransition.finished;
      for (const played of playing) played.cancel();
    };

    // A newer transition, or a hidden tab, has skipped the animation. The swap still happens.
    animate().catch((reason: unknown) => {
      this.#hasTimedOut ||= reason instanceof DOMException && reason.name === 'TimeoutError';
    });
  }

  /** Names the page's header for the animation. Only one element may have this name, and a page can have several headers. */
  #nameHeader(name: string | undefined): void {
    this.#header?.style.removeProperty('view-transition-name');

    // A header that is scrolled out of sight needs no animation.
    const header = document.querySelector<HTMLElement>('.page-header');
    this.#header = name && header && header.getBoundingClientRect().bottom > 0 ? header : null;
    if (name) this.#header?.style.setProperty('view-transition-name', name);
  }
}

function play(names: Record<SwapSide, string>, swap: Swap): Animation[] {
  return (['old', 'new'] as const).map((side) =>
    playSwap(document.documentElement, swap, side, `::view-transition-${side}(${names[side]})`),
  );
}
