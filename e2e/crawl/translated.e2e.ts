import { atEachWidth } from './at-each-width';
import { crawl } from './crawl';
import { crawlOptions } from './crawl-options';
import { lengthenTranslatedTexts, letReadSpanish } from './spanish';

crawl('translated', {
  prepare: (db) => letReadSpanish(db, crawlOptions.user ?? 'admin'),

  async inspect(stop) {
    const { tab } = stop;
    await stop.start();

    return atEachWidth(stop, async () => {
      const problems = await tab.watcher.problems();
      await lengthenTranslatedTexts(tab.page);
      return problems;
    });
  },
});
