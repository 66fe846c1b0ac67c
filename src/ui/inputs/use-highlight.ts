import { useEffect, useState } from 'react';

const HIGHLIGHT_MS = 1000;

/** Returns true for a second after each change of `value`. */
export function useHighlight(value: unknown): boolean {
  const [seen, setSeen] = useState({ value, isHighlighted: false });
  if (!Object.is(seen.value, value)) setSeen({ value, isHighlighted: true });

  useEffect(() => {
    if (!seen.isHighlighted) return;

    const timer = setTimeout(() => setSeen({ ...seen, isHighlighted: false }), HIGHLIGHT_MS);
    return () => clearTimeout(timer);
  }, [seen]);

  return seen.isHighlighted;
}
