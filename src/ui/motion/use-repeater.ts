import { useEffect, useEffectEvent } from 'react';

/** Calls back after every full period for as long as the view is shown. To refresh records, use a poll loop. */
export function useRepeater(onRepeat: () => void, frequency = 60_000): void {
  const repeat = useEffectEvent(onRepeat);

  useEffect(() => {
    const timer = setInterval(() => repeat(), frequency);

    return () => clearInterval(timer);
  }, [frequency]);
}
