import { useState } from 'react';

/** Whether a lineup shows its contents: as the user left it, unless its parent holds it open. */
export function useOpenToggle(isHeldOpen: boolean): { isOpen: boolean; toggle: () => void } {
  const [isLeftOpen, setLeftOpen] = useState(true);
  const isOpen = isHeldOpen || isLeftOpen;

  return { isOpen, toggle: () => setLeftOpen(!isOpen) };
}
