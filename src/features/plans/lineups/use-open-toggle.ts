import { useState } from 'react';

/** Remembers whether the user has folded a lineup. While `isHeldOpen` is true, the lineup is always open. */
export function useOpenToggle(isHeldOpen: boolean): { isOpen: boolean; toggle: () => void } {
  const [isLeftOpen, setLeftOpen] = useState(true);
  const isOpen = isHeldOpen || isLeftOpen;

  return { isOpen, toggle: () => setLeftOpen(!isOpen) };
}
