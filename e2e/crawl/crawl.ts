import type { Database } from '@demo/database/database';
import type { Company } from '@demo/engine/company';
import type { DemoServer } from '@demo/server/demo-server';
import { type CrawlMode, crawlOptions, isOnShow, screensFor } from './crawl-options';
import { test } from './crawl-test';
import { failOn, note, noteRequests } from './findings';
import { type CrawledScreen, hintFor, planVisit, type Visit } from './plan-visit';
import { MONITOR, type Tab } from './tab';

export interface Stop {
  tab: Tab;
  demo: DemoServer;
  company: Company;
  screen: CrawledScreen;
  visit: Visit;
  /** For its screenshots. */
  pictureName: string;
  /** The screen's pictures are wanted even if nothing is wrong. */
  isOnShow: boolean;
  /** Starts the client at the screen. */
  start: () => Promise<void>;
  /** The same once more, with the data as it was. */
  restart: (size: typeof MONITOR) => Promise<void>;
}

interface CrawlPlan {
  /** Also visits the screens for the signed out, and every mount of a screen that has several. */
  isExhaustive?: boolean;
  /** Changes the data in the same way for all screens. */
  prepare?: (db: Database) => void;
  /** The local settings that the client starts with. */
  settings?: object;
  timeout?: number;
  /** Opens one screen and returns what is wrong with it. */
  inspect: (stop: Stop) => Promise<string[]>;
}

/** Declares one test for each screen, with a client and a server of its own. A new screen joins by existing. */
export function crawl(
  mode: CrawlMode,
  { isExhaustive, prepare, settings, timeout = 180_000, inspect }: CrawlPlan,
): void {
  const { user = 'admin', isDark } = crawlOptions;
  let prepared: Database | undefined;

  function preparedFrom({ db }: DemoServer): Database {
    if (isDark) for (const person of db.all('users')) person.set({ 'dark-mode': 'on' });
    prepare?.(db);
    return db;
  }

  for (const screen of screensFor(mode)) {
    if (screen.isRepeat && !isExhaustive) continue;

    test(`${mode}: ${screen.name}`, async ({ tab, host: { company } }) => {
      test.setTimeout(timeout);

      const { skip, isSignedOut } = hintFor(screen.name, company.crawlHints);
      test.skip(skip !== undefined, skip);
      test.skip(Boolean(isSignedOut) && !isExhaustive, 'It is for the signed out');

      prepared ??= preparedFrom(tab.served.renew());
      const demo = tab.served.renew(prepared);
      const visit = planVisit(screen, demo.db, company.crawlHints);
      tab.watcher.expected = visit.hint;

      const start = (size = MONITOR) =>
        tab.start(visit.address, isSignedOut ? undefined : user, { settings, size });

      const problems = await inspect({
        tab,
        demo,
        company,
        screen,
        visit,
        pictureName: [screen.name, mode === 'seeded' ? user : mode, ...(isDark ? ['dark'] : [])].join('-'),
        isOnShow: isOnShow(mode),
        start,
        async restart(size) {
          await tab.stop();
          tab.served.renew(prepared);
          await start(size);
        },
      });

      // Otherwise a lost session would let every screen pass unseen.
      problems.push(...(await tab.wrongTurns({ isSignedOut, isNotFound: screen.pattern.includes('*') })));

      if (isOnShow(mode) || problems.length > 0)
        note(tab.address === visit.address ? visit.address : `${visit.address} led to ${tab.address}`);
      if (isOnShow(mode) && crawlOptions.printsRequests) noteRequests(tab.served.demo.requests);

      // A test that fails here leaves its screen up for Playwright's picture; the next one gets a new worker.
      failOn(problems, visit.address);
      failOn(await tab.stop(), visit.address);
    });
  }
}
