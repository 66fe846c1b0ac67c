import { tracked } from '@core/reactive/tracked';
import { Router } from '@core/router/router';
import { Service } from '@core/services/service';
import { Page } from '../page/page';
import { UnsavedWork } from '../page/unsaved-work';
import { Native } from '../shell/native';
import { followPull } from './follow-pull';

/** On these screens, users drag things. */
const EXCLUDED_ROUTES = ['board', 'schedule', 'job-production-plan-monitoring'];

/** How many pixels the finger must move down. */
const PULL_DISTANCE = 140;

/** Reloads the page when the user pulls it down. Only in the phone shell, which has no reload button. */
export class PullToRefresh extends Service {
  /** From 0 to 1. At 1, the page reloads when the user lets go. */
  @tracked accessor progress = 0;
  @tracked accessor isRefreshing = false;

  #mainContainer?: HTMLElement;
  #scrollers: HTMLElement[] = [];

  /** Lets the user pull the page's main container. The returned function ends this. */
  bindMainContainer(element: HTMLElement): () => void {
    this.#mainContainer = element;
    return this.#bind(element, () => window.scrollY);
  }

  /** Lets the user pull a scrolling element instead of the main container. The returned function ends this. */
  bindScroller(element: HTMLElement): () => void {
    this.#scrollers = [...this.#scrollers, element];
    const release = this.#bind(element, () => element.scrollTop);

    return () => {
      this.#scrollers = this.#scrollers.filter((other) => other !== element);
      release();
    };
  }

  #bind(element: HTMLElement, scrollOffset: () => number): () => void {
    if (!this.use(Native).isNativeApp) return () => {};

    return followPull(element, {
      mayStart: () => element === this.#holder && scrollOffset() <= 0 && this.#mayReload,
      onPull: (distance) => (this.progress = Math.min(distance / PULL_DISTANCE, 1)),
      onRelease: () => this.#release(),
    });
  }

  get #holder(): HTMLElement | undefined {
    return this.#scrollers.at(-1) ?? this.#mainContainer;
  }

  /**
   * False on screens where users drag things, and if the user would lose unsaved work. A web view does not ask before it reloads.
   */
  get #mayReload(): boolean {
    return !this.#isOnExcludedRoute && this.use(UnsavedWork).isEmpty;
  }

  get #isOnExcludedRoute(): boolean {
    const name = this.use(Router).current?.name ?? '';

    // The name ends in `index` only if the route has children.
    return EXCLUDED_ROUTES.some((ending) => name.replace(/\.index$/, '').endsWith(`.${ending}`));
  }

  #release(): void {
    if (this.progress < 1) {
      this.progress = 0;
      return;
    }

    this.isRefreshing = true;
    this.use(Page).reload();
  }
}
