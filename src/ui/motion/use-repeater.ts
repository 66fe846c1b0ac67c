import { useEffect, useEffectEvent } from 'react';

/** Calls back at this interval while the view is on the page. To refresh records, use a poll. */
export function useRepeater(onRepeat: () => void, frequency = 60_000): void {
  const repeat = useEffectEvent(onRepeat);

  useEffect(() => {
    const timer = setInterval(() => repeat(), frequency);

    return () => clearInterval(timer);
  }, [frequency]);
}
