// Opens each screen with markup and very long words in place of people's texts. None of them may run, or break the layout.
import { atEachWidth } from './at-each-width';
import { crawl } from './crawl';
import { hostileTextProblems } from './hostile-text-problems';
import { makeTextsHostile } from './make-texts-hostile';

crawl('hostile', {
  prepare: makeTextsHostile,

  async inspect(stop) {
    await stop.start();

    return atEachWidth(stop, () => hostileTextProblems(stop.tab));
  },
});
