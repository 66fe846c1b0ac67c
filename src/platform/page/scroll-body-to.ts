import type { Flow } from '@core/tasks/run';
import { sleep } from '@core/tasks/waits';

const FRAME_MS = 16;

export function prefersReducedMotion(): boolean {
  return matchMedia('(prefers-reduced-motion: reduce)').matches;
}

/**
 * Scrolls the page smoothly. The browser's own smooth scrolling has no duration, and cannot be cancelled. `ease` returns the part of
 * the way that is done after a part of the time.
 */
export function* scrollBodyTo(
  offset = 0,
  duration = 200,
  ease = (progress: number): number => progress ** 2,
): Flow {
  const from = window.scrollY;
  const frames = prefersReducedMotion() ? 1 : Math.max(1, Math.round(duration / FRAME_MS));

  for (let frame = 1; frame <= frames; frame++) {
    window.scrollTo(window.scrollX, from + (offset - from) * ease(frame / frames));
    if (frame < frames) yield* sleep(FRAME_MS);
  }
}
