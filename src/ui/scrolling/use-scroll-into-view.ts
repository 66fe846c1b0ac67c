import { useEffect, useEffectEvent, useRef } from 'react';
import { type ScrollOptions, useScrollToElement } from './use-scroll-to-element';

interface ScrollIntoViewOptions extends ScrollOptions {
  /** Scrolls each time this becomes true, for example when the address names this row. */
  when?: boolean;
  unlessInView?: boolean;
  afterScroll?: () => void;
}

/**
 * Returns a ref that scrolls its element to the top of the page, below the title bar. By default, this happens as soon as the
 * element appears.
 */
export function useScrollIntoView<T extends Element>({
  when = true,
  offset = -120,
  duration,
  unlessInView,
  afterScroll,
}: ScrollIntoViewOptions = {}) {
  const ref = useRef<T>(null);
  const scrollToElement = useScrollToElement();

  const scroll = useEffectEvent((element: T) => {
    const { top } = element.getBoundingClientRect();
    if (unlessInView && top >= 0 && top < window.innerHeight) return;

    scrollToElement(element, { offset, duration });
    afterScroll?.();
  });

  useEffect(() => {
    if (when && ref.current) scroll(ref.current);
  }, [when, offset]);

  return ref;
}
