import { useEffect, useEffectEvent, useRef } from 'react';

// Long enough for the map to have put the marker in place, so that it does not fly in from a corner.
const SETTLING_MS = 1000;

const GLIDING = ['motion-safe:transition-transform', 'duration-1000', 'ease-linear'];

/** Lets the element that the map moves, the parent of a marker's content, glide. */
export function useMoveAnimation(content: HTMLElement, isAnimated: boolean, afterStop?: () => void): void {
  const hasBeenAnimated = useRef(false);
  const onStopped = useEffectEvent(() => afterStop?.());

  useEffect(() => {
    hasBeenAnimated.current ||= isAnimated;
    if (!hasBeenAnimated.current) return;

    const timer = setTimeout(
      () => (isAnimated ? content.parentElement?.classList.add(...GLIDING) : onStopped()),
      SETTLING_MS,
    );

    return () => {
      clearTimeout(timer);
      content.parentElement?.classList.remove(...GLIDING);
    };
  }, [content, isAnimated]);
}
