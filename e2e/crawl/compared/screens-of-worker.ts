import type { Company } from '@demo/engine/company';
import { inject } from 'vitest';
import { chosenFrom } from '../crawl-options';
import { listScreens } from '../list-screens';
import { type CrawledScreen, hintFor } from '../plan-visit';

declare module 'vitest' {
  interface ProvidedContext {
    share: { index: number; count: number };
  }
}

/** Whether something falls to this worker, by its place among all. */
export function isOfWorker(place: number): boolean {
  const { index, count } = inject('share');
  return place % count === index;
}

/** This worker's share of the screens that a signed-in user sees, each once. */
export function screensOfWorker(
  { crawlHints }: Company,
  isMeant: (name: string) => boolean,
): CrawledScreen[] {
  return chosenFrom(listScreens())
    .filter(({ name, isRepeat }) => {
      const { skip, isSignedOut } = hintFor(name, crawlHints);
      return !isRepeat && !skip && !isSignedOut && isMeant(name);
    })
    .filter((_, place) => isOfWorker(place));
}
