import { useEffect, useEffectEvent, useRef } from 'react';
import { type ScrollOptions, useScrollToElement } from './use-scroll-to-element';

interface ScrollIntoViewOptions extends ScrollOptions {
  /** Scrolls each time that this turns true, as when a row's id becomes the one that the address names. */
  when?: boolean;
  unlessInView?: boolean;
  afterScroll?: () => void;
}

/** A ref that brings its element to the top of the page, by default as soon as it appears and clear of the title bar. */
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
