// Real data have gaps, odd spellings and kinds that came later. None may take a screen away, or show as "NaN".
import { answerDirtily } from './answer-dirtily';
import { crawl } from './crawl';

crawl('dirty', {
  async inspect({ tab, demo, company, visit, start }) {
    answerDirtily(demo, company, visit.rows);
    tab.watcher.expected = { ...visit.hint, expectedStatuses: [404, ...(visit.hint.expectedStatuses ?? [])] };
    await start();

    return tab.watcher.problems();
  },
});
