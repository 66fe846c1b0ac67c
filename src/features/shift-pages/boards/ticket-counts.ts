import { tracked } from '@core/reactive/tracked';
import type { Owner } from '@core/services/owner';
import type { Flow } from '@core/tasks/run';
import { QueryAll } from '@data/loading/query-all';
import { chunk } from '@lib/lists/chunk';
import { uniq } from '@lib/lists/uniq';
import { compact, type Maybe } from '@lib/values/presence';
import { Clock } from '@platform/clock/clock';

const SHIFT = 'tender-job-schedule-shift';
const INCLUDES = [
  SHIFT,
  'material-unit-of-measure-quantities',
  'material-unit-of-measure-quantities.unit-of-measure',
];

interface Batching {
  shiftsPerRequest: number;
  /** The same, when only changes are asked for. */
  shiftsPerRefresh?: number;
  /** The filter's spelling in a shift's first load. */
  firstFilter?: string;
}

/** Keeps the tickets of a board's working shifts in the store, where `LoadCount` finds them. Run one load at a time. */
export class TicketCounts {
  /** The shifts whose tickets are complete up to `#since`. */
  @tracked private accessor covered: ReadonlySet<string> = new Set();
  #since: Date | undefined;

  constructor(
    private readonly owner: Pick<Owner, 'app'>,
    private readonly batching: Batching,
  ) {}

  /** Until then a shift may have tickets that are not in the store. */
  isCounted(shiftId: Maybe<string>): boolean {
    return !!shiftId && this.covered.has(shiftId);
  }

  /** Loads what has changed for the shifts that the last load covered, and everything for the others. */
  *refresh(shiftIds: readonly Maybe<string>[]): Flow {
    const { shiftsPerRequest, shiftsPerRefresh = shiftsPerRequest } = this.batching;
    const startedAt = this.owner.app.use(Clock).now();
    const ids = uniq(compact(shiftIds));
    const known = ids.filter((id) => this.covered.has(id));

    for (const batch of chunk(known, Math.min(shiftsPerRefresh, known.length || 1)))
      yield* this.#fetch({ [SHIFT]: batch.join(','), 'updated-at-min': this.#since?.toISOString() });
    yield* this.loadMissing(ids);

    // Every id is covered now. Only shifts that left the board change the set, so that a quiet poll draws no row.
    if (this.covered.size > ids.length) this.covered = new Set(ids);
    this.#since = startedAt;
  }

  *loadMissing(shiftIds: readonly Maybe<string>[]): Flow {
    const { shiftsPerRequest, firstFilter = SHIFT } = this.batching;
    const missing = uniq(compact(shiftIds)).filter((id) => !this.covered.has(id));
    this.#since ??= this.owner.app.use(Clock).now();

    for (const batch of chunk(missing, shiftsPerRequest)) {
      yield* this.#fetch({ [firstFilter]: batch.join(',') });
      this.covered = new Set([...this.covered, ...batch]);
    }
  }

  #fetch(filter: Record<string, string | undefined>) {
    return this.owner.app
      .use(QueryAll)
      .perform('calculations.material-transaction', { filter, include: INCLUDES });
  }
}
