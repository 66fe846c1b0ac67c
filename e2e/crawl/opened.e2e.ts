// Opens the menus, dialogs, selects and inline editors of each screen, among hostile texts and under axe.
import { crawl } from './crawl';
import { makeTextsHostile } from './make-texts-hostile';
import { OpenedScreen } from './opened-screen';

crawl('opened', {
  prepare: makeTextsHostile,
  timeout: 1_800_000,

  async inspect(stop) {
    // A button that saves at once may well be refused such texts.
    stop.tab.watcher.expected = { ...stop.visit.hint, expectedStatuses: [422] };

    return new OpenedScreen(stop).openEverything();
  },
});
