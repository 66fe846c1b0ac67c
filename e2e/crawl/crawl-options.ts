import { readFileSync } from 'node:fs';
import type { DemoUser } from '@demo/demo-users';
import { type CrawledScreen, type ListedScreen, markRepeats } from './plan-visit';

export type CrawlMode =
  | 'seeded'
  | 'empty'
  | 'hostile'
  | 'dirty'
  | 'failing'
  | 'dropping'
  | 'users'
  | 'opened'
  | 'masked'
  | 'translated'
  | 'changed'
  | 'elsewhere'
  | 'sides';

/** How `npm run crawl` narrows the crawl. In `.ci/run` none of it is set. */
interface CrawlOptions {
  /** Texts that a route's name contains ("$" marks its end), or whole addresses, which begin with "/". */
  targets?: string[];
  modes?: CrawlMode[];
  user?: DemoUser;
  /** Another one gives other faults in the mode `dirty`. */
  seed?: string;
  isDark?: boolean;
  savesScreenshots?: boolean;
  printsRequests?: boolean;
  /** How long each screen took. */
  printsTimes?: boolean;
  hasOwnReport?: boolean;
  /** Also fails on minor and moderate findings. */
  isStrictAboutAccessibility?: boolean;
}

export const crawlOptions: CrawlOptions = JSON.parse(process.env.CRAWL_OPTIONS ?? '{}');

export function isAskedFor(mode: CrawlMode): boolean {
  const { targets = [], modes } = crawlOptions;

  if (modes) return modes.includes(mode);

  // The users go wherever their sidebars lead, so a crawl of some screens leaves them out. Opening everything takes long.
  if (mode === 'users') return targets.length === 0;

  // These modes are for new screens. A whole run leaves them out.
  return ['dirty', 'masked', 'translated'].includes(mode) ? targets.length > 0 : mode !== 'opened';
}

/** The screens that this run visits in a mode. */
export function screensFor(mode: CrawlMode): CrawledScreen[] {
  return isAskedFor(mode)
    ? chosenFrom(JSON.parse(readFileSync(process.env.E2E_SCREENS_FILE ?? '', 'utf8')))
    : [];
}

/** The screens that this run is about. */
export function chosenFrom(all: readonly ListedScreen[]): CrawledScreen[] {
  const { targets = [] } = crawlOptions;
  if (targets.length === 0) return markRepeats(all);

  return markRepeats([
    ...all.filter(({ name }) => targets.some((text) => `${name}$`.includes(text))),
    ...targets
      .filter((text) => text.startsWith('/'))
      .map((address) => ({ name: address, pattern: address, shows: address })),
  ]);
}

/** Whether a mode's pictures and requests are wanted. Under `--mode all` those of `seeded` are enough. */
export function isOnShow(mode: CrawlMode): boolean {
  return crawlOptions.modes !== undefined || mode === 'seeded';
}
