import { Service } from '@core/services/service';

/** Pixels beyond the window, or beyond a scrolling box, that count as near. */
const MARGIN = 300;

type Listener = (isNear: boolean, height: number) => void;

/** Tells elements when they come near the view and when they leave it, through one observer for all of them. */
export class NearViewWatcher extends Service {
  readonly #listeners = new Map<Element, Listener>();
  #observer?: IntersectionObserver;

  /** Calls the listener at once, so that the first paint is whole. Returns a function that stops watching. */
  watch(element: Element, listener: Listener): () => void {
    const { top, right, bottom, left, height } = element.getBoundingClientRect();
    const distance = Math.max(-bottom, -right, top - window.innerHeight, left - window.innerWidth);
    if (distance <= MARGIN) listener(true, height);

    this.#observer ??= this.#start();
    this.#observer.observe(element);
    this.#listeners.set(element, listener);

    return () => {
      this.#observer?.unobserve(element);
      this.#listeners.delete(element);
      if (this.#listeners.size === 0) this.#observer = undefined;
    };
  }

  #start(): IntersectionObserver {
    // A browser that knows `scrollMargin` applies it to the window too, and would add the two margins up.
    const margin = 'scrollMargin' in IntersectionObserver.prototype ? 'scrollMargin' : 'rootMargin';

    return new IntersectionObserver(
      (entries) => {
        for (const { target, isIntersecting, boundingClientRect } of entries)
          this.#listeners.get(target)?.(isIntersecting, boundingClientRect.height);
      },
      { [margin]: `${MARGIN}px` },
    );
  }
}
