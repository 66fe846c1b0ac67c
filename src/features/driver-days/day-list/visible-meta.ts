import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { sleep } from '@core/tasks/waits';
import { ViewState } from '@core/views/view-state';
import { QueryAll } from '@data/loading/query-all';
import { chunk } from '@lib/lists/chunk';
import type { IndexDriverDay } from './records/index-driver-day';

const PAUSE_MS = 2000;
const DAYS_PER_REQUEST = 10;

/** Loads the shortfalls of rows that are in view, ten at a time, because the server needs long for each. */
export class VisibleMeta extends ViewState {
  private readonly visible = new Set<IndexDriverDay>();
  /** The rows that were loaded on this visit. A shortfall from an earlier visit may have been allocated since. */
  private readonly loaded = new Set<IndexDriverDay>();

  see(day: IndexDriverDay): () => void {
    this.visible.add(day);
    this.loadTask.start();

    return () => this.visible.delete(day);
  }

  private readonly loadTask = task(this, { policy: 'restartable', captureErrors: true }, function* (): Flow {
    yield* sleep(PAUSE_MS);

    const unknown = [...this.visible].filter((day) => !this.loaded.has(day));
    for (const days of chunk(unknown, DAYS_PER_REQUEST)) {
      yield* this.use(QueryAll).perform('driver-day.index.trucker-shift-set', {
        filter: { id: days.map(({ id }) => id).join(',') },
        fields: { 'trucker-shift-sets': 'id' },
        meta: { trucker_shift_set: 'shortfall_calculation_details' },
        page: { limit: DAYS_PER_REQUEST },
        loadSinglePage: true,
      });
      for (const day of days) this.loaded.add(day);
    }
  });
}
