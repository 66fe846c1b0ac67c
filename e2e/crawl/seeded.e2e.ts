// The demo company as it is. Every route that has a screen opens from its address.
import { accessibilityProblems } from './accessibility-problems';
import { atEachWidth } from './at-each-width';
import { crawl } from './crawl';

crawl('seeded', {
  isExhaustive: true,

  async inspect(stop) {
    const { tab, screen } = stop;
    await stop.start();

    return atEachWidth(stop, async (isPhone) => [
      ...(await tab.watcher.problems()),
      ...(screen.isRepeat ? [] : await accessibilityProblems(tab.page, { checksContrast: !isPhone })),
    ]);
  },
});
