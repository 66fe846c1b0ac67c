import { Service } from '@core/services/service';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { settled, sleep } from '@core/tasks/waits';
import { QueryAll } from '@data/loading/query-all';
import { poll } from '@data/polling/poll';
import { PollGate } from '@data/polling/poll-gate';
import { Store } from '@data/store/store';

const POLLING_FREQUENCY = 300_000;
/** The wait before each request. Rows that appear together each add their own id, and so share one request. */
const GATHERING_PAUSE = 2000;

/**
 * Loads what drivers have answered about the shifts on the screen: acknowledgements and refusals. Views read them from the store.
 */
export class PostAssignmentDriverActionsPoller extends Service {
  readonly #awaitingAcknowledgement = new Set<string>();
  readonly #awaitingRefusal = new Set<string>();
  #viewCount = 0;

  get allDriverAssignmentAcknowledgements() {
    return this.use(Store).peekAll('driver-assignment-acknowledgement');
  }

  get allDriverAssignmentRefusals() {
    return this.use(Store).peekAll('driver-assignment-refusal');
  }

  addTenderJobScheduleShiftIdsToFetchAcknowledgement(ids: readonly string[]): void {
    for (const id of ids) this.#awaitingAcknowledgement.add(id);
  }

  addTenderJobScheduleShiftIdToFetchRefusal(ids: string | readonly string[]): void {
    for (const id of [ids].flat()) this.#awaitingRefusal.add(id);
  }

  /**
   * Call this when a view opens, and call the function that it returns when the view closes. When no view is left, the polling
   * ends.
   */
  join(): () => void {
    this.#viewCount++;

    return () => {
      if (--this.#viewCount === 0) this.pollTask.cancelAll();
    };
  }

  pollTask = task(this, { policy: 'restartable' }, function* (): Flow {
    if (this.use(PollGate).isSafeToPoll) yield* this.fetchBoth();
    yield* poll(this, { every: POLLING_FREQUENCY }, () => this.fetchBoth());
  });

  fetchAcknowledgementsTask = task(this, { policy: 'restartable' }, function* (): Flow {
    yield* this.fetch('driver-assignment-acknowledgement', this.#awaitingAcknowledgement);
  });

  fetchRefusalsTask = task(this, { policy: 'restartable' }, function* (): Flow {
    yield* this.fetch('driver-assignment-refusal', this.#awaitingRefusal);
  });

  /** If a screen restarts one of these loads, the old one is cancelled. With `settled`, the polling goes on. */
  private *fetchBoth(): Flow {
    yield* settled(this.fetchAcknowledgementsTask.perform());
    yield* settled(this.fetchRefusalsTask.perform());
  }

  private *fetch(type: `driver-assignment-${'acknowledgement' | 'refusal'}`, queue: Set<string>): Flow {
    if (queue.size === 0) return;

    yield* sleep(GATHERING_PAUSE);
    const ids = [...queue];
    yield* this.use(QueryAll).perform(type, {
      filter: { 'tender-job-schedule-shift': ids.join(',') },
      include: 'driver,created-by',
    });

    // Ids that were added during the request stay for the next one.
    for (const id of ids) queue.delete(id);
  }
}
