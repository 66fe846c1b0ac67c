import { tracked } from '@core/reactive/tracked';
import { Service } from '@core/services/service';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { QueryAll } from '@data/loading/query-all';
import { Store } from '@data/store/store';
import { Clock } from '@platform/clock/clock';

const INCLUDES = ['tender-job-schedule-shift', 'broker', 'trucker', 'event-site'];

/** Loads site events for the screens that follow drivers, one load at a time. Each screen keeps its own time for `updated-at-min`. */
export class SiteEventsFetcher extends Service {
  /** When the last load ended. */
  @tracked accessor updatedAt: Date | null = null;

  get all(): readonly RecordOf<'site-event'>[] {
    return this.use(Store).peekAll('site-event');
  }

  get isLoading(): boolean {
    return this.fetchTask.isRunning;
  }

  readonly fetchTask = task(
    this,
    { policy: 'enqueue' },
    function* (
      filter: Record<string, unknown>,
      extraIncludes: readonly string[] = [],
    ): Flow<RecordOf<'site-event'>[]> {
      const include = [...INCLUDES, ...extraIncludes].join(',');
      const events = yield* this.use(QueryAll).perform('site-event', { filter, include });

      this.updatedAt = this.use(Clock).now();
      return events;
    },
  );
}
