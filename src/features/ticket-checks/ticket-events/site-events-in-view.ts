import { cached } from '@core/reactive/cached';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { sleep } from '@core/tasks/waits';
import { ViewState } from '@core/views/view-state';
import { LoadedOnce } from '@data/loading/loaded-once';
import { QueryAll } from '@data/loading/query-all';
import { Store } from '@data/store/store';
import { groupToMap } from '@lib/lists/group-by';
import { sortBy } from '@lib/lists/sort-by';
import { SITE_EVENT_META, type SiteEvent } from '@records/shifts/site-event';

/** Rows that come into view together share one request. This pause is long enough to collect them. */
const PAUSE_MS = 50;

/** The expected number of events: the truck arrives at the plant and leaves it, and does the same at the job. */
const EVENTS_PER_TICKET = 4;

/** Loads the site events of a ticket when its row is drawn. All events of a day at once would be thousands. */
export class SiteEventsInView extends ViewState<{ showsEvent?: (event: SiteEvent) => boolean }> {
  readonly #waitingIds = new Set<string>();
  readonly #loadedIds = new Set<string>();
  #isLoadScheduled = false;

  private readonly loading = new LoadedOnce(this, () => this.loadWaitingTask.perform());

  see(ticketId: string): void {
    this.#waitingIds.add(ticketId);
    if (this.#isLoadScheduled) return;

    this.#isLoadScheduled = true;
    this.loading.refresh();
  }

  hasLoaded(ticketId: string): boolean {
    return !!this.loading.value?.has(ticketId);
  }

  @cached get byTicket(): ReadonlyMap<string | null, readonly SiteEvent[]> {
    const { showsEvent = () => true } = this.props;
    const events = this.use(Store)
      .peekAll('site-event')
      .filter((event) => !event.isNew && showsEvent(event));

    return groupToMap(sortBy(events, 'eventAt'), (event) => event.materialTransactionId);
  }

  /** If a run fails, the next one also loads its tickets. */
  private readonly loadWaitingTask = task(this, { policy: 'enqueue' }, function* (): Flow<
    ReadonlySet<string>
  > {
    yield* sleep(PAUSE_MS);
    this.#isLoadScheduled = false;
    const ids = [...this.#waitingIds];
    this.#waitingIds.clear();

    try {
      if (ids.length > 0)
        yield* this.use(QueryAll).perform('site-event', {
          filter: { 'material-transaction': ids.join(',') },
          meta: SITE_EVENT_META,
          expectedCount: ids.length * EVENTS_PER_TICKET,
        });
    } catch (failure) {
      for (const id of ids) this.#waitingIds.add(id);
      throw failure;
    }

    for (const id of ids) this.#loadedIds.add(id);
    return new Set(this.#loadedIds);
  });
}
