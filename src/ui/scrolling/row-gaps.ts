import type { App } from '@core/services/app';
import { Service } from '@core/services/service';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { sleep } from '@core/tasks/waits';
import { listen } from '@platform/events/listen';
import { flushSync } from 'react-dom';

/** Few enough that the page does not freeze in between. */
const GAPS_AT_ONCE = 8;

/** Fills the gaps that long lists leave far from the view, for whoever needs every row: the browser's search, or an export. */
export class RowGaps extends Service {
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
  }

  /** Returns how to forget the gap again. */
  add(gap: Element, fill: () => void): () => void {
    this.#fills.set(gap, fill);
    return () => void this.#fills.delete(gap);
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
