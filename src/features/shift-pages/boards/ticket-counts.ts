import { tracked } from '@core/reactive/tracked';
import type { Owner } from '@core/services/owner';
import type { Flow } from '@core/tasks/run';
import { fewAtOnce } from '@data/loading/few-at-once';
import { QueryAll } from '@data/loading/query-all';
import { type Changes, IncrementalLoad } from '@data/polling/incremental-load';
import { chunk } from '@lib/lists/chunk';
import { uniq } from '@lib/lists/uniq';
import { compact, type Maybe } from '@lib/values/presence';

const SHIFT = 'tender-job-schedule-shift';
const INCLUDES = [
  SHIFT,
  'material-unit-of-measure-quantities',
  'material-unit-of-measure-quantities.unit-of-measure',
];

interface Batching {
  shiftsPerRequest: number;
  /** The number of shifts for each request that only loads changes. By default the same. */
  shiftsPerRefresh?: number;
  /** The name of the shift filter in the first load, if it differs. */
  firstFilter?: string;
}

/** Keeps the tickets of a board's working shifts in the store, where `LoadCount` finds them. Run one load at a time. */
export class TicketCounts {
  @tracked private accessor countedShiftIds: ReadonlySet<string> = new Set();
  readonly #incremental: IncrementalLoad;

  constructor(
    private readonly owner: Pick<Owner, 'app'>,
    private readonly batching: Batching,
  ) {
    this.#incremental = new IncrementalLoad(owner);
  }

  /** Whether the shift's tickets are loaded. Before that, a count would be too low. */
  isCounted(shiftId: Maybe<string>): boolean {
    return !!shiftId && this.countedShiftIds.has(shiftId);
  }

  /** Loads the changed tickets of shifts that are known, and all tickets of new shifts. */
  *refresh(shiftIds: readonly Maybe<string>[], { isWhole = false } = {}): Flow {
    const { shiftsPerRequest, shiftsPerRefresh = shiftsPerRequest } = this.batching;
    const ids = uniq(compact(shiftIds));
    const known = ids.filter((id) => this.countedShiftIds.has(id));

    const fetchKnown = (changes: Changes) => this.#fetchKnown(known, shiftsPerRefresh, changes);
    yield* this.#incremental.load('', fetchKnown, { force: isWhole });
    yield* this.loadMissing(ids);

    // Changes the set only if shifts have left the board. Otherwise each poll would redraw all rows.
    if (this.countedShiftIds.size > ids.length) this.countedShiftIds = new Set(ids);
  }

  *loadMissing(shiftIds: readonly Maybe<string>[]): Flow {
    const missing = uniq(compact(shiftIds)).filter((id) => !this.countedShiftIds.has(id));
    const loaded: string[] = [];

    try {
      yield* fewAtOnce(
        chunk(missing, this.batching.shiftsPerRequest).map((ids) => () => this.#fetchNew(ids, loaded)),
      );
    } finally {
      // Set once for all requests, because each change redraws the whole board. If a request fails or is cancelled, the loaded
      // shifts still count.
      if (loaded.length > 0) this.countedShiftIds = new Set([...this.countedShiftIds, ...loaded]);
    }
  }

  *#fetchNew(ids: readonly string[], loaded: string[]): Flow {
    const { firstFilter = SHIFT } = this.batching;
    yield* this.#fetch({ [firstFilter]: ids.join(',') });
    loaded.push(...ids);
  }

  *#fetchKnown(ids: readonly string[], perRequest: number, changes: Changes): Flow {
    yield* fewAtOnce(
      chunk(ids, Math.min(perRequest, ids.length || 1)).map(
        (batch) => () => this.#fetch({ [SHIFT]: batch.join(','), ...changes }),
      ),
    );
  }

  #fetch(filter: object) {
    return this.owner.app
      .use(QueryAll)
      .perform('calculations.material-transaction', { filter, include: INCLUDES });
  }
}
