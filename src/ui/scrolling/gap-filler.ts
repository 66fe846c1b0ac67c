import type { App } from '@core/services/app';
import { Service } from '@core/services/service';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { sleep } from '@core/tasks/waits';
import { listen } from '@platform/events/listen';
import { Scroller } from '@session/layout/scroller';
import { flushSync } from 'react-dom';
import { NearViewWatcher } from './near-view-watcher';

/** Few enough that the page does not freeze in between. */
const GAPS_AT_ONCE = 8;

/** Fills the gaps that a long page leaves: each once it comes near the view, and all for the browser's search, a copy or an export. */
export class GapFiller extends Service {
  readonly #fills = new Map<Element, () => void>();

  readonly fillAllTask = task(this, { policy: 'drop' }, function* () {
    yield* this.fillAll(document.body);
  });

  constructor(app: App) {
    super(app);

    listen(this, 'keydown', (event) => {
      // An event without a key comes when a browser fills in a form.
      const isSearch = (event.ctrlKey || event.metaKey) && event.key?.toLowerCase() === 'f';
      if (isSearch || event.key === 'F3') this.fillAllTask.start();
    });

    // The browser copies what is selected once this returns.
    listen(this, 'copy', () => {
      const selection = window.getSelection();

      flushSync(() => {
        for (const [gap, fill] of this.#fills) if (selection?.containsNode(gap, true)) fill();
      });
    });
  }

  /** `fill` takes the gap away. Returns a function that stops watching. */
  watch(gap: Element, fill: () => void): () => void {
    this.#fills.set(gap, fill);
    // What is hidden measures as lying at the top of the window.
    const fillUnlessHidden = () => !gap.closest('[hidden]') && fill();
    const unwatch = this.use(NearViewWatcher).watch(gap, (isNear) => isNear && fillUnlessHidden());

    // Whoever comes back finds their place only if all above it is as high as it was.
    const top = gap.getBoundingClientRect().top + window.scrollY;
    if (top < this.use(Scroller).returnPosition) fillUnlessHidden();

    return () => {
      this.#fills.delete(gap);
      unwatch();
    };
  }

  *fillAll(box: Element): Flow {
    for (;;) {
      const fills = [...this.#fills].filter(([gap]) => box.contains(gap)).map(([, fill]) => fill);
      if (fills.length === 0) return;

      flushSync(() => {
        for (const fill of fills.slice(0, GAPS_AT_ONCE)) fill();
      });
      yield* sleep(0);
    }
  }
}
