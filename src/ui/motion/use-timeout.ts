import { useEffect, useEffectEvent } from 'react';

/** Calls back once after `ms`, unless the view has disappeared. Null stops the timer. A new value starts it again. */
export function useTimeout(callback: () => void, ms: number | null): void {
  const onTimeout = useEffectEvent(callback);

  useEffect(() => {
    if (ms === null) return undefined;

    const timer = setTimeout(() => onTimeout(), ms);

    return () => clearTimeout(timer);
  }, [ms]);
}
