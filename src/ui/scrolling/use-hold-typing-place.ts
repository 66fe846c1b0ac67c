import { type RefCallback, useCallback } from 'react';

const TEXT_BOX = 'input, textarea, [contenteditable="true"]';

/**
 * Returns a ref for an element that may grow above a text box. While the user types, the text box then keeps its place on the
 * screen. Browsers do this only for the element at the top of the view.
 */
export function useHoldTypingPlace(): RefCallback<Element> {
  return useCallback((element: Element | null) => {
    if (!element) return;

    let place: { box: Element; top: number } | undefined;

    function remember() {
      const box = document.activeElement;
      place = box?.matches(TEXT_BOX) ? { box, top: box.getBoundingClientRect().top } : undefined;
    }

    const observer = new ResizeObserver(() => {
      const moved =
        place && place.box === document.activeElement ? place.box.getBoundingClientRect().top - place.top : 0;

      if (moved !== 0) window.scrollBy(0, moved);
      remember();
    });

    observer.observe(element);
    window.addEventListener('scroll', remember, { passive: true });
    window.addEventListener('focusin', remember);

    return () => {
      observer.disconnect();
      window.removeEventListener('scroll', remember);
      window.removeEventListener('focusin', remember);
    };
  }, []);
}
