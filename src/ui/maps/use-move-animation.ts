import { useEffect, useEffectEvent, useRef } from 'react';

// Wait until the map has placed the marker. Otherwise, the marker would fly in from a corner.
const SETTLING_MS = 1000;

const GLIDING = ['motion-safe:transition-transform', 'duration-1000', 'ease-linear'];

/** Lets a marker glide when the map moves it. The map moves the parent of the marker's content. */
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
