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
import type { SiteEvent } from '@records/shifts/site-event';

/** Long enough for all rows that come into view together. */
const PAUSE_MS = 50;

/** Work begins and ends at the plant, and again at the job. */
const EVENTS_PER_TICKET = 4;

/** A day's tickets have thousands of site events, so those of a ticket are asked for once its row is drawn. */
export class SiteEventsInView extends ViewState<{ showsEvent?: (event: SiteEvent) => boolean }> {
  readonly #due = new Set<string>();
  readonly #loaded = new Set<string>();
  #isStartDue = false;

  /** The tickets whose site events have come. */
  private readonly arrivals = new LoadedOnce(this, () => this.loadDueTask.perform());

  see(ticketId: string): void {
    this.#due.add(ticketId);
    if (this.#isStartDue) return;

    this.#isStartDue = true;
    this.arrivals.refresh();
  }

  hasLoaded(ticketId: string): boolean {
    return !!this.arrivals.value?.has(ticketId);
  }

  @cached get byTicket(): ReadonlyMap<string | null, readonly SiteEvent[]> {
    const { showsEvent = () => true } = this.props;
    const events = this.use(Store)
      .peekAll('site-event')
      .filter((event) => !event.isNew && showsEvent(event));

    return groupToMap(sortBy(events, 'eventAt'), (event) => event.materialTransactionId);
  }

  /** Runs wait for one another. So the next run also asks for the tickets at which the one before it failed. */
  private readonly loadDueTask = task(this, { policy: 'enqueue' }, function* (): Flow<ReadonlySet<string>> {
    yield* sleep(PAUSE_MS);
    this.#isStartDue = false;
    const ids = [...this.#due];
    this.#due.clear();

    try {
      if (ids.length > 0)
        yield* this.use(QueryAll).perform('site-event', {
          filter: { 'material-transaction': ids.join(',') },
          meta: { site_event: 'current_user_can_update,current_user_can_destroy' },
          expectedCount: ids.length * EVENTS_PER_TICKET,
        });
    } catch (failure) {
      for (const id of ids) this.#due.add(id);
      throw failure;
    }

    for (const id of ids) this.#loaded.add(id);
    return new Set(this.#loaded);
  });
}
