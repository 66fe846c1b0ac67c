import { type RefCallback, useCallback } from 'react';

const TEXT_BOX = 'input, textarea, [contenteditable="true"]';

/**
 * A ref for whatever may grow above a text box. The box that is being typed in then stays where it is on the screen.
 * A browser by itself holds only what lies at the top of the view.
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
