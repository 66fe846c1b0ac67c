import { useTimeout } from '@ui/motion/use-timeout';
import { type ReactNode, useState } from 'react';

interface DisappearingProps {
  duration: number;
  onDisappear?: () => void;
  children: ReactNode;
}

export function Disappearing({ duration, onDisappear, children }: DisappearingProps) {
  const [hasDisappeared, setHasDisappeared] = useState(false);

  useTimeout(() => {
    setHasDisappeared(true);
    onDisappear?.();
  }, duration);

  return hasDisappeared ? null : children;
}
