// The other modes go as the administrator, whom nothing is refused. Here each demo user follows their own sidebar, and
// from each of its pages one link of each kind.
import { DEMO_USERS, type DemoUser } from '@demo/demo-users';
import { expect } from '../harness/test';
import { sidewaysScrolling } from './at-each-width';
import { crawlOptions, isAskedFor } from './crawl-options';
import { test } from './crawl-test';
import { failOn } from './findings';
import { lengthenTranslatedTexts, letReadSpanish } from './spanish';
import { PHONE, type Tab } from './tab';

interface Visit {
  address: string;
  /** The sidebar has it, and not only a page. */
  isListed: boolean;
}

/** Both users may manage all organizations of the branch, so each of them opens half of those pages. */
const LEFT_TO_THE_OTHER: { [User in DemoUser]?: RegExp } = {
  planner: /\/(truckers|material-suppliers)\/\d+\/./,
  operations: /\/(customers|developers)\/\d+\/./,
};

/** An Overview's directory has the hidden pages too, and those of folded groups. */
const SIDEBAR = 'nav:is([aria-label="Pages"], [aria-label="Page directory"])';

const users = crawlOptions.user
  ? [crawlOptions.user]
  : (Object.keys(DEMO_USERS) as DemoUser[]).filter((user) => user !== 'admin');

for (const user of isAskedFor('users') ? users : []) {
  test(`users: what the client offers to the ${user}`, async ({ tab }) => {
    const startedAt = Date.now();
    tab.watcher.expected = {};

    // The addresses to visit, one of each kind. The loop below adds those that it finds.
    const visits = new Map<string, Visit>([['/', { address: '/', isListed: true }]]);
    const problems: string[] = [];

    for (const { address, isListed } of visits.values()) {
      // The limit is for one screen, since their number grows with the client.
      test.setTimeout(Date.now() - startedAt + 120_000);

      const { db } = tab.served.renew();
      if (user === 'driver') letReadSpanish(db, user);
      await tab.start(address, user);

      const found = [
        ...(await tab.watcher.problems()),
        ...(await tab.wrongTurns()),
        ...(await complaints(tab)),
      ];

      const offered = [
        ...(await linksIn(tab, SIDEBAR)).map((link) => ({ address: link, isListed: true })),
        ...(isListed ? await linksIn(tab, 'main') : []).map((link) => ({ address: link, isListed: false })),
      ];
      for (const visit of offered) {
        const kind = visit.address.replace(/\?.*/, '').replaceAll(/\d+/g, '');
        const isLeft = kind === '/logout' || LEFT_TO_THE_OTHER[user]?.test(visit.address);
        if (!isLeft && !visits.has(kind)) visits.set(kind, visit);
      }

      if (user === 'driver') found.push(...(await outgrownWidth(tab)));
      problems.push(...[...found, ...(await tab.stop())].map((problem) => `${address}: ${problem}`));
    }

    failOn(problems);
    expect(visits.size, 'The sidebar offers pages').toBeGreaterThan(1);
  });
}

/** A driver reads all of this in their own language, on a phone. */
async function outgrownWidth({ page }: Tab): Promise<string[]> {
  await page.setViewportSize(PHONE);
  await lengthenTranslatedTexts(page);

  return sidewaysScrolling(page);
}

function linksIn({ page }: Tab, part: string): Promise<string[]> {
  return page
    .locator(`${part} a[href^="#/"]`)
    .evaluateAll((links: HTMLAnchorElement[]) => links.map((link) => link.hash.slice(1)));
}

/** Such as a guard's, which turns the user away from a page that no link should have offered. */
async function complaints({ page }: Tab): Promise<string[]> {
  const notices = page.locator('[data-notices] :is([data-tone="red"], [data-tone="yellow"])');
  return (await notices.allInnerTexts()).map((text) => `It complains: ${text}`);
}
