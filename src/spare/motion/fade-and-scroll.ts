import type { Flow } from '@core/tasks/run';
import { scrollBodyTo } from '@platform/page/scroll-body-to';

const SCROLL_MS = 600;

/** Hides the old content at once, and scrolls to the new one while that fades in. */
export function* fadeAndScroll(old: HTMLElement | null, next: HTMLElement | null, duration = 200): Flow {
  old?.style.setProperty('opacity', '0');
  if (!next) return;

  next.animate({ opacity: [0, 1] }, { duration });
  const top = next.getBoundingClientRect().top + window.scrollY;
  yield* scrollBodyTo(top, SCROLL_MS, (progress) => 1 - (1 - progress) ** 4);
}
