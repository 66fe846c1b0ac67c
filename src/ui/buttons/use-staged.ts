import { useEffect, useRef, useState } from 'react';

/**
 * Keeps the two steps of a button that asks first. The pressed button vanishes at each step, so the button with `focusRef` gets
 * the focus.
 */
export function useStaged() {
  const [isStaged, setIsStaged] = useState<boolean>();
  const focusRef = useRef<HTMLButtonElement>(null);

  useEffect(() => {
    if (isStaged !== undefined) focusRef.current?.focus();
  }, [isStaged]);

  return { isStaged: Boolean(isStaged), setIsStaged, focusRef };
}
