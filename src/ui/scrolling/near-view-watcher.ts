import { Service } from '@core/services/service';

/** How many pixels outside the window, or outside a scrolling box, still count as near. */
const MARGIN = 300;

type Listener = (isNear: boolean, height: number) => void;

/** Returns the height as a style would set it. On a board that is shown smaller, that is more than the element takes up on screen. */
const styleHeightOf = (element: Element, { height }: DOMRectReadOnly) =>
  height / (element.currentCSSZoom || 1);

/** Tells elements when they come near the view and when they leave it, through one observer for all of them. */
export class NearViewWatcher extends Service {
  readonly #listeners = new Map<Element, Listener>();
  #observer?: IntersectionObserver;

  /** Also calls the listener at once, so that the first picture is complete. Returns a function that stops watching. */
  watch(element: Element, listener: Listener): () => void {
    const box = element.getBoundingClientRect();
    const { top, right, bottom, left } = box;
    const distance = Math.max(-bottom, -right, top - window.innerHeight, left - window.innerWidth);
    if (distance <= MARGIN) listener(true, styleHeightOf(element, box));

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
    // A browser that knows `scrollMargin` also applies it to the window. Both margins together would be too much.
    const margin = 'scrollMargin' in IntersectionObserver.prototype ? 'scrollMargin' : 'rootMargin';

    return new IntersectionObserver(
      (entries) => {
        for (const { target, isIntersecting, boundingClientRect } of entries)
          this.#listeners.get(target)?.(isIntersecting, styleHeightOf(target, boundingClientRect));
      },
      { [margin]: `${MARGIN}px` },
    );
  }
}
