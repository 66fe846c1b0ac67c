// The other modes go as the administrator, whom nothing is refused. Here each demo user follows their own sidebar.
import { DEMO_USERS, type DemoUser } from '@demo/demo-users';
import { expect } from '../harness/test';
import { crawlOptions, isAskedFor } from './crawl-options';
import { test } from './crawl-test';
import { failOn } from './findings';
import type { Tab } from './tab';

const users = crawlOptions.user
  ? [crawlOptions.user]
  : (Object.keys(DEMO_USERS) as DemoUser[]).filter((user) => user !== 'admin');

for (const user of isAskedFor('users') ? users : []) {
  test(`users: what the sidebar offers to the ${user}`, async ({ tab }) => {
    test.setTimeout(600_000);
    tab.watcher.expected = {};

    // One address of each kind. The loop goes on to those that it adds.
    const addresses = new Map([['/', '/']]);
    const problems: string[] = [];

    for (const address of addresses.values()) {
      tab.served.renew();
      await tab.start(address, user);

      const found = [
        ...(await tab.watcher.problems()),
        ...(await tab.wrongTurns()),
        ...(await complaints(tab)),
      ];

      for (const link of await sidebarLinks(tab)) {
        const kind = link.replaceAll(/\d+/g, '');
        if (!addresses.has(kind)) addresses.set(kind, link);
      }

      problems.push(...[...found, ...(await tab.stop())].map((problem) => `${address}: ${problem}`));
    }

    failOn(problems);
    expect(addresses.size, 'The sidebar offers pages').toBeGreaterThan(1);
  });
}

/** An Overview's directory has the hidden pages too, and those of folded groups. */
function sidebarLinks({ page }: Tab): Promise<string[]> {
  return page
    .locator('nav:is([aria-label="Pages"], [aria-label="Page directory"]) a[href^="#/"]')
    .evaluateAll((links: HTMLAnchorElement[]) => links.map((link) => link.hash.slice(1)));
}

/** Such as a guard's, which turns the user away from a page that the sidebar should not have offered. */
async function complaints({ page }: Tab): Promise<string[]> {
  const notices = page.locator('[aria-label="Notices"] :is([data-tone="red"], [data-tone="yellow"])');
  return (await notices.allInnerTexts()).map((text) => `It complains: ${text}`);
}
