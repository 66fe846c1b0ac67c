// Visits every route that has a screen. A new screen joins by existing.
import { readFileSync } from 'node:fs';
import { AxeBuilder } from '@axe-core/playwright';
import type { RouteHint } from '@demo/engine/crawl-hints';
import { PageWatcher } from '../harness/page-watcher';
import { expect, test } from '../harness/test';
import type { CrawlOptions } from './crawl-options';
import { photograph } from './photograph';
import { addressOf, type CrawledRoute, hintsFor } from './plan-visit';

// Some screens begin by asking where the user is.
test.use({ permissions: ['geolocation'], geolocation: { latitude: 41.88, longitude: -87.83 } });

const options: CrawlOptions = JSON.parse(process.env.CRAWL_OPTIONS ?? '{}');
const { targets = [], user = 'admin', isDark, savesScreenshots, checksAccessibility } = options;

const screens: CrawledRoute[] = JSON.parse(readFileSync(process.env.E2E_SCREENS_FILE ?? '', 'utf8'));
const routes = [
  ...screens.filter(({ name }) => targets.length === 0 || targets.some((text) => `${name}$`.includes(text))),
  ...targets.filter((text) => text.startsWith('/')).map((address) => ({ name: address, pattern: '' })),
];

test.use({ colorScheme: isDark ? 'dark' : 'light' });

for (const route of routes) {
  test(route.name, async ({ page, demo, host, visit }) => {
    const { crawlHints } = host.company;
    const hint: RouteHint = Object.assign({}, ...hintsFor(route.name, crawlHints));
    test.skip(hint.skip !== undefined, hint.skip);

    const address = route.pattern === '' ? route.name : addressOf(route, demo.db, crawlHints);
    if (isDark) for (const person of demo.db.all('users')) person.set({ 'dark-mode': 'on' });

    const watcher = new PageWatcher(page, hint);
    await visit(address, { as: hint.isSignedOut ? undefined : user });
    const problems = await watcher.problems();

    const isNotFound = (await page.locator('[data-not-found]').count()) > 0;
    if (isNotFound && !route.pattern.includes('*')) problems.push('The not-found page shows');

    // Otherwise a lost session would let every screen pass unseen.
    const arrival = new URL(page.url()).hash.slice(1);
    if (arrival.startsWith('/login') && !hint.isSignedOut) problems.push('It leads to signing in');

    if (checksAccessibility) {
      const { violations } = await new AxeBuilder({ page }).analyze();
      problems.push(...violations.map(({ help, nodes }) => `${help}: ${nodes[0]?.html.slice(0, 200)}`));
    }

    if (savesScreenshots) {
      const pictures = await photograph(page, `${route.name}-${user}${isDark ? '-dark' : ''}`);
      const heading = arrival === address ? address : `${address} led to ${arrival}`;
      process.stdout.write(`${[heading, ...pictures].join('\n  ')}\n`);
    }

    expect(problems, address).toEqual([]);
  });
}
