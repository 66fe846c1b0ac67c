import { useTimeout } from '@ui/motion/use-timeout';
import { type ReactNode, useState } from 'react';

/** Draws heavy content a moment later, so that the rest of the screen shows first. */
export function DelayedRender({ renderTimeout, children }: { renderTimeout?: number; children: ReactNode }) {
  const [shouldRender, setShouldRender] = useState(false);
  useTimeout(() => setShouldRender(true), renderTimeout || 75);

  return shouldRender ? children : null;
}
