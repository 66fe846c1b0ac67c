import { useService } from '@core/services/use-service';
import { Scroller } from '@session/layout/scroller';

export interface ScrollOptions {
  /** Negative leaves that much room above the element. */
  offset?: number;
  duration?: number;
}

/** Returns a function that scrolls the page until an element is at the top of the window. */
export function useScrollToElement() {
  const scroller = useService(Scroller);

  return (element: Element, { offset = 0, duration = 400 }: ScrollOptions = {}) => {
    scroller.scrollTo.start(element.getBoundingClientRect().top + window.scrollY + offset, duration);
  };
}
