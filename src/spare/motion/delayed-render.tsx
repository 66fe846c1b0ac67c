import { useTimeout } from '@ui/motion/use-timeout';
import { type ReactNode, useState } from 'react';

/** Holds heavy content back for a moment, so that the rest of the screen is drawn first. */
export function DelayedRender({ renderTimeout, children }: { renderTimeout?: number; children: ReactNode }) {
  const [shouldRender, setShouldRender] = useState(false);
  useTimeout(() => setShouldRender(true), renderTimeout || 75);

  return shouldRender ? children : null;
}
