import { tracked } from '@core/reactive/tracked';
import { Router } from '@core/router/router';
import { Service } from '@core/services/service';
import { Page } from '../page/page';
import { UnsavedWork } from '../page/unsaved-work';
import { Native } from '../shell/native';
import { followPull } from './follow-pull';

/** On these screens dragging belongs to the screen itself. */
const EXCLUDED_ROUTES = ['board', 'schedule', 'job-production-plan-monitoring'];

/** Pixels that a finger must travel. */
const PULL_DISTANCE = 140;

/** Inside the phone shell, which has no reload button, pulling the page down reloads it. */
export class PullToRefresh extends Service {
  /** From 0 to 1, at which letting go reloads. */
  @tracked accessor progress = 0;
  @tracked accessor isRefreshing = false;

  #mainContainer?: HTMLElement;
  #scrollers: HTMLElement[] = [];

  /** Binds the gesture to the page's main container. Returns a function that releases it. */
  bindMainContainer(element: HTMLElement): () => void {
    this.#mainContainer = element;
    return this.#bind(element, () => window.scrollY);
  }

  /** A scrolling element takes the gesture over, until the returned function gives it back. */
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

  /** A web view does not ask before it unloads, and a slip of the thumb must not cost what was typed. */
  get #mayReload(): boolean {
    return !this.#isOnExcludedRoute && this.use(UnsavedWork).isEmpty;
  }

  get #isOnExcludedRoute(): boolean {
    const name = this.use(Router).current?.name ?? '';

    // A page is named `index` only once its route has children.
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
