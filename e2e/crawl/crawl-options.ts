import type { DemoUser } from '@demo/demo-users';

/** How `npm run crawl` narrows the crawl. In `npm test` none of it is set. */
export interface CrawlOptions {
  /** Texts that a route's name contains ("$" marks its end), or whole addresses, which begin with "/". */
  targets?: string[];
  user?: DemoUser;
  isDark?: boolean;
  savesScreenshots?: boolean;
  checksAccessibility?: boolean;
}
