import { tracked } from '@core/reactive/tracked';
import { Service } from '@core/services/service';
import { flushSync } from 'react-dom';

/** Pixels beyond the window, or beyond a scrolling box, that count as near. */
const MARGIN = 300;

type Listener = (isNear: boolean, height: number) => void;

/** Tells elements when they come near the view and when they leave it, through one observer for all of them. */
export class NearViewWatcher extends Service {
  @tracked accessor isPrinting = false;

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
      if (this.#listeners.size === 0) this.#stop();
    };
  }

  #start(): IntersectionObserver {
    window.addEventListener('beforeprint', this.#followPrinting);
    window.addEventListener('afterprint', this.#followPrinting);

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

  #stop(): void {
    window.removeEventListener('beforeprint', this.#followPrinting);
    window.removeEventListener('afterprint', this.#followPrinting);
    this.#observer = undefined;
  }

  /** The browser lays out the paper as soon as this returns. */
  readonly #followPrinting = ({ type }: Event): void => {
    flushSync(() => (this.isPrinting = type === 'beforeprint'));
  };
}
