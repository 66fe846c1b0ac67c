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

/** This worker's share of the screens that a signed-in user sees, each once. */
export function screensOfWorker({ crawlHints }: Company, isLeftOut: RegExp): CrawledScreen[] {
  const { index: worker, count } = inject('share');

  return chosenFrom(listScreens())
    .filter(({ name, isRepeat }) => {
      const { skip, isSignedOut } = hintFor(name, crawlHints);
      return !isRepeat && !skip && !isSignedOut && !isLeftOut.test(name);
    })
    .filter((_, index) => index % count === worker);
}
