import { cached } from '@core/reactive/cached';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { sleep } from '@core/tasks/waits';
import { ViewState } from '@core/views/view-state';
import { QueryAll } from '@data/loading/query-all';
import { Store } from '@data/store/store';
import { groupToMap } from '@lib/lists/group-by';
import { sortBy } from '@lib/lists/sort-by';
import type { SiteEvent } from '@records/shifts/site-event';

/** Long enough for all rows that come into view together. */
const PAUSE_MS = 50;

/** A day's tickets have thousands of site events, so those of a ticket are asked for once its row is drawn. */
export class SiteEventsInView extends ViewState<{ showsEvent?: (event: SiteEvent) => boolean }> {
  readonly #missing = new Set<string>();

  see(ticketId: string): void {
    this.#missing.add(ticketId);
    this.loadTask.start();
  }

  @cached get byTicket(): ReadonlyMap<string | null, readonly SiteEvent[]> {
    const { showsEvent = () => true } = this.props;
    const events = this.use(Store)
      .peekAll('site-event')
      .filter((event) => !event.isNew && showsEvent(event));

    return groupToMap(sortBy(events, 'eventAt'), (event) => event.materialTransactionId);
  }

  private readonly loadTask = task(this, { policy: 'keepLatest' }, function* (): Flow {
    yield* sleep(PAUSE_MS);
    const ids = [...this.#missing];
    if (ids.length === 0) return;

    yield* this.use(QueryAll).perform('site-event', {
      filter: { 'material-transaction': ids.join(',') },
      meta: { site_event: 'current_user_can_update,current_user_can_destroy' },
    });
    for (const id of ids) this.#missing.delete(id);
  });
}
