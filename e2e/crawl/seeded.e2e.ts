// Opens every route that has a screen by its address, as a reload would. A new screen joins by existing.
import { PageWatcher } from '../harness/page-watcher';
import { expect } from '../harness/test';
import { accessibilityProblems } from './accessibility-problems';
import { atEachWidth } from './at-each-width';
import { crawlOptions, screensFor } from './crawl-options';
import { test } from './crawl-test';
import { hintFor, planVisit } from './plan-visit';

const { user = 'admin', isDark, savesScreenshots } = crawlOptions;

for (const screen of screensFor('seeded')) {
  test(screen.name, async ({ page, demo, host, visit }) => {
    test.slow();

    const hint = hintFor(screen.name, host.company.crawlHints);
    test.skip(hint.skip !== undefined, hint.skip);

    const { address } = planVisit(screen, demo.db, host.company.crawlHints);
    const watcher = new PageWatcher(page, hint);
    await visit(address, { as: hint.isSignedOut ? undefined : user });

    const problems = await atEachWidth(
      page,
      `${screen.name}-${user}${isDark ? '-dark' : ''}`,
      async (isPhone) => [
        ...(await watcher.problems()),
        ...(screen.isRepeat ? [] : await accessibilityProblems(page, { checksContrast: !isPhone })),
      ],
    );

    const isNotFound = (await page.locator('[data-not-found]').count()) > 0;
    if (isNotFound && !screen.pattern.includes('*')) problems.push('The not-found page shows');

    // Otherwise a lost session would let every screen pass unseen.
    const arrival = new URL(page.url()).hash.slice(1);
    if (arrival.startsWith('/login') && !hint.isSignedOut) problems.push('It leads to signing in');

    if (savesScreenshots)
      process.stdout.write(arrival === address ? `${address}\n` : `${address} led to ${arrival}\n`);

    expect(problems, address).toEqual([]);
  });
}
