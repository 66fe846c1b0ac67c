import { type ReactNode, useState } from 'react';
import { useTimeout } from './use-timeout';

/**
 * Holds heavy content back for a moment, so that the rest of the screen is drawn first.
 * @public
 */
export function DelayedRender({ renderTimeout, children }: { renderTimeout?: number; children: ReactNode }) {
  const [shouldRender, setShouldRender] = useState(false);
  useTimeout(() => setShouldRender(true), renderTimeout || 75);

  return shouldRender ? children : null;
}
