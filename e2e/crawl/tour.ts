import type { DemoServer } from '@demo/server/demo-server';
import { chunk } from '@lib/lists/chunk';
import { groupToMap } from '@lib/lists/group-by';
import type { Page } from '@playwright/test';
import { PageWatcher } from '../harness/page-watcher';
import { expect } from '../harness/test';
import { type CrawlMode, crawlOptions, screensFor } from './crawl-options';
import { test } from './crawl-test';
import { type CrawledScreen, hintFor, planVisit, type Visit } from './plan-visit';

const SCREENS_IN_A_TOUR = 12;
const PATIENCE_PER_SCREEN_MS = 60_000;

/** A page that loads nothing, so that each screen starts afresh whichever came before it. */
const BETWEEN_SCREENS = '/about';

export interface Stop {
  page: Page;
  demo: DemoServer;
  watcher: PageWatcher;
  visit: Visit;
  /** For its screenshots. */
  pictureName: string;
  /** Goes to the screen. */
  open: () => Promise<void>;
}

interface TourPlan {
  /** Screens that answer the same may share a copy of the data. */
  groupBy?: (screen: CrawledScreen) => string;
  prepare?: (demo: DemoServer, visits: readonly Visit[]) => void;
  /** Opens one screen and answers what is wrong with it. */
  inspect: (stop: Stop) => Promise<string[]>;
}

/** Declares the tests of one mode. Starting the client costs more than a screen does, so each test walks through several. */
export function tour(mode: CrawlMode, { groupBy = () => '', prepare, inspect }: TourPlan): void {
  const screens = screensFor(mode).filter(({ isRepeat }) => !isRepeat);
  const batches = [...groupToMap(screens, groupBy).values()].flatMap((group) =>
    chunk(group, SCREENS_IN_A_TOUR),
  );

  for (const batch of batches) {
    test(`${mode}: ${batch.length} from ${batch[0]?.name}`, async ({ page, demo, host, visit: start }) => {
      test.setTimeout((batch.length + 1) * PATIENCE_PER_SCREEN_MS);

      const { crawlHints } = host.company;
      const visits = batch
        .filter(({ name }) => isForTheSignedIn(hintFor(name, crawlHints)))
        .map((screen) => planVisit(screen, demo.db, crawlHints));
      test.skip(visits.length === 0, 'None of these screens is for the signed in');
      prepare?.(demo, visits);

      const watcher = new PageWatcher(page);
      await start(BETWEEN_SCREENS, { as: crawlOptions.user ?? 'admin' });
      await page.locator('[data-framed]').waitFor({ timeout: PATIENCE_PER_SCREEN_MS });
      const problems = await watcher.problems();

      for (const visit of visits) {
        watcher.expected = visit.hint;
        demo.requests.length = 0;

        const open = () => goTo(page, visit.address);
        const found = await inspect({
          page,
          demo,
          watcher,
          visit,
          open,
          pictureName: `${visit.name}-${mode}`,
        });
        problems.push(...found.map((problem) => `${visit.address}: ${problem}`));

        await goTo(page, BETWEEN_SCREENS);
        await dismissFlashes(page);
      }

      expect(problems).toEqual([]);

      // Otherwise a lost session would let every screen pass unseen.
      await expect(page.locator('[data-framed]')).toBeAttached();
    });
  }
}

function isForTheSignedIn({ skip, isSignedOut }: Visit['hint']): boolean {
  return skip === undefined && !isSignedOut;
}

/** As typing the address would, without starting the client again. */
function goTo(page: Page, address: string): Promise<void> {
  return page.evaluate(async (hash) => {
    location.hash = hash;

    do await new Promise(requestAnimationFrame);
    while (document.documentElement.hasAttribute('data-transitioning'));
  }, address);
}

/** One screen's message must not pass for the next one's. */
function dismissFlashes(page: Page): Promise<void> {
  return page
    .locator('button[aria-label="Close notice"]')
    .evaluateAll((buttons: HTMLElement[]) => buttons.forEach((button) => button.click()));
}
