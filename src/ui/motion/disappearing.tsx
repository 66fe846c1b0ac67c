import { type ReactNode, useState } from 'react';
import { useTimeout } from './use-timeout';

interface DisappearingProps {
  duration: number;
  onDisappear?: () => void;
  children: ReactNode;
}

/** @public */
export function Disappearing({ duration, onDisappear, children }: DisappearingProps) {
  const [hasDisappeared, setHasDisappeared] = useState(false);

  useTimeout(() => {
    setHasDisappeared(true);
    onDisappear?.();
  }, duration);

  return hasDisappeared ? null : children;
}
