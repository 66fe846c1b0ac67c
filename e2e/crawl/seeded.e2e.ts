// The demo company as it is. Every route that has a screen opens from its address.
import { accessibilityProblems } from './accessibility-problems';
import { atEachWidth } from './at-each-width';
import { crawl } from './crawl';
import { crawlOptions } from './crawl-options';

crawl('seeded', {
  isExhaustive: true,

  async inspect({ tab, screen, visit: { address }, start, pictureName }) {
    await start();

    const problems = await atEachWidth(tab.page, pictureName, async (isPhone) => [
      ...(await tab.watcher.problems()),
      ...(screen.isRepeat ? [] : await accessibilityProblems(tab.page, { checksContrast: !isPhone })),
    ]);

    if (crawlOptions.savesScreenshots)
      process.stdout.write(tab.address === address ? `${address}\n` : `${address} led to ${tab.address}\n`);

    return problems;
  },
});
