import { createContext, use, useEffect } from 'react';

/** One entry for each view that is saving. The dialog stays open until all of them have finished. */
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
