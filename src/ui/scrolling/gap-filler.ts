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

/** How many gaps to fill at once. With more, the page would freeze for a moment. */
const GAPS_AT_ONCE = 8;

const PAUSE_MS = 500;

/**
 * A long page draws only the rows near the view, and leaves gaps for the others. This service fills a gap when the user scrolls
 * near it. For a search in the browser, a copy or an export, it fills all.
 */
export class GapFiller extends Service {
  readonly #fillByGap = new Map<Element, () => void>();
  readonly #gapsToFillWhenIdle = new Set<Element>();

  readonly fillAllTask = task(this, { policy: 'drop' }, function* () {
    yield* this.fillAll(document.body);
  });

  /**
   * Fills the gaps below the view while the page is idle. On a phone, this is the only way to let the browser's search find all
   * rows, because the page does not notice a search there. Gaps above the view are left, because filling them would move what the
   * user reads.
   */
  private readonly fillBelowTask = task(this, { policy: 'drop' }, function* (): Flow {
    for (;;) {
      yield* afterPage(this, PAUSE_MS);

      const gap = [...this.#gapsToFillWhenIdle].find((each) => each.getBoundingClientRect().top > 0);
      if (!gap) return;
      startTransition(() => this.#fillByGap.get(gap)?.());
    }
  });

  constructor(app: App) {
    super(app);

    listen(this, 'keydown', (event) => {
      // When a browser fills in a form, it sends an event without a key.
      const isSearch = (event.ctrlKey || event.metaKey) && event.key?.toLowerCase() === 'f';
      if (isSearch || event.key === 'F3') this.fillAllTask.start();
    });

    // The browser copies the selection when this listener returns. So fill its gaps at once.
    listen(this, 'copy', () => {
      const selection = window.getSelection();

      flushSync(() => {
        for (const [gap, fill] of this.#fillByGap) if (selection?.containsNode(gap, true)) fill();
      });
    });
  }

  /**
   * Calls `fill` when the gap comes near the view. If `isSearched` is set, a phone also fills it while the page is idle, so that
   * the browser's search finds its rows. Returns a function that stops watching.
   */
  watch(gap: Element, fill: () => void, { isSearched = false } = {}): () => void {
    this.#fillByGap.set(gap, fill);
    if (isSearched && matchMedia('(pointer: coarse)').matches) {
      this.#gapsToFillWhenIdle.add(gap);
      this.fillBelowTask.start();
    }
    // Skip a hidden gap. It measures as if it were at the top of the window.
    const fillUnlessHidden = () => !gap.closest('[hidden]') && fill();
    const unwatch = this.use(NearViewWatcher).watch(gap, (isNear) => isNear && fillUnlessHidden());

    // If the user returns to a place below this gap, the rows above it must be as high as before.
    const top = gap.getBoundingClientRect().top + window.scrollY;
    if (top < this.use(Scroller).returnPosition) fillUnlessHidden();

    return () => {
      this.#fillByGap.delete(gap);
      if (this.#gapsToFillWhenIdle.delete(gap) && this.#gapsToFillWhenIdle.size === 0)
        this.fillBelowTask.cancelAll();
      unwatch();
    };
  }

  *fillAll(box: Element): Flow {
    for (;;) {
      const fills = [...this.#fillByGap].filter(([gap]) => box.contains(gap)).map(([, fill]) => fill);
      if (fills.length === 0) return;

      flushSync(() => {
        for (const fill of fills.slice(0, GAPS_AT_ONCE)) fill();
      });
      yield* sleep(0);
    }
  }
}
