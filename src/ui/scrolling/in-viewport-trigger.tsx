import { useEffect, useEffectEvent, useRef } from 'react';

interface InViewportTriggerProps {
  onEnter: () => void;
  /** How far below the viewport, in pixels, already counts as in view. */
  tolerance?: number;
}

/** An invisible mark that calls back each time it is scrolled into view. */
export function InViewportTrigger({ onEnter, tolerance = 200 }: InViewportTriggerProps) {
  const ref = useRef<HTMLDivElement>(null);
  const enter = useEffectEvent(onEnter);

  useEffect(() => {
    const observer = new IntersectionObserver(
      (entries) => {
        if (entries.at(-1)?.isIntersecting) enter();
      },
      { rootMargin: `0px 0px ${tolerance}px` },
    );
    if (ref.current) observer.observe(ref.current);

    return () => observer.disconnect();
  }, [tolerance]);

  return <div ref={ref} />;
}
