import { createContext, use, useEffect } from 'react';

/** What keeps a dialog open at the moment. */
export const HoldsContext = createContext<Set<object> | null>(null);

/** Keeps the dialog round this view open while the view saves, like the dialog's own `staysOpen`. */
export function useHoldsOpen(isSaving: boolean): void {
  const holds = use(HoldsContext);

  useEffect(() => {
    if (!isSaving || !holds) return undefined;

    const hold = {};
    holds.add(hold);
    return () => void holds.delete(hold);
  }, [isSaving, holds]);
}
