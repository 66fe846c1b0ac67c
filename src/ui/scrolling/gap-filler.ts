import type { App } from '@core/services/app';
import { Service } from '@core/services/service';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { sleep } from '@core/tasks/waits';
import { afterPage } from '@data/server/after-page';
import { listen } from '@platform/events/listen';
import { Scroller } from '@session/layout/scroller';
import { startTransition } from 'react';
import { flushSync } from 'react-dom';
import { NearViewWatcher } from './near-view-watcher';

/** Few enough that the page does not freeze in between. */
const GAPS_AT_ONCE = 8;

const PAUSE_MS = 500;

/** Fills the gaps that a long page leaves: each once it comes near the view, and all for the browser's search, a copy or an export. */
export class GapFiller extends Service {
  readonly #fills = new Map<Element, () => void>();
  readonly #searched = new Set<Element>();

  readonly fillAllTask = task(this, { policy: 'drop' }, function* () {
    yield* this.fillAll(document.body);
  });

  /**
   * A phone has no key for the browser's search, and its menu tells the page nothing. So what lies below the view is filled
   * while the page is at rest. Above the view it would move what is being read.
   */
  private readonly fillBehindTask = task(this, { policy: 'drop' }, function* (): Flow {
    for (;;) {
      yield* afterPage(this, PAUSE_MS);

      const gap = [...this.#searched].find((each) => each.getBoundingClientRect().top > 0);
      if (!gap) return;
      startTransition(() => this.#fills.get(gap)?.());
    }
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

  /**
   * `fill` takes the gap away. On a phone, one that `isSearched` is also filled while the page is at rest, for the browser's
   * search to find its rows. Returns a function that stops watching.
   */
  watch(gap: Element, fill: () => void, { isSearched = false } = {}): () => void {
    this.#fills.set(gap, fill);
    if (isSearched && matchMedia('(pointer: coarse)').matches) {
      this.#searched.add(gap);
      this.fillBehindTask.start();
    }
    // A hidden element measures as if it were at the top of the window.
    const fillUnlessHidden = () => !gap.closest('[hidden]') && fill();
    const unwatch = this.use(NearViewWatcher).watch(gap, (isNear) => isNear && fillUnlessHidden());

    // A user who comes back finds the same place only if the rows above it are as high as before.
    const top = gap.getBoundingClientRect().top + window.scrollY;
    if (top < this.use(Scroller).returnPosition) fillUnlessHidden();

    return () => {
      this.#fills.delete(gap);
      if (this.#searched.delete(gap) && this.#searched.size === 0) this.fillBehindTask.cancelAll();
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
