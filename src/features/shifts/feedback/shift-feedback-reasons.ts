import { Service } from '@core/services/service';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { LoadedOnce } from '@data/loading/loaded-once';
import { QueryAll } from '@data/loading/query-all';
import { Store } from '@data/store/store';
import { LOVE_SLUG } from '@records/shift-feedback/shift-feedback-reason';

type Reason = RecordOf<'shift-feedback-reason'>;

export class ShiftFeedbackReasons extends Service {
  readonly all = new LoadedOnce<Reason[]>(this, () => this.loadAll());

  /** The reason that the love button gives. Null unless exactly one reason has its slug. */
  readonly love = new LoadedOnce<Reason | null>(this, () => this.loadLove());

  private *loadAll(): Flow<Reason[]> {
    return yield* this.use(QueryAll).perform('shift-feedback-reason');
  }

  private *loadLove(): Flow<Reason | null> {
    const found = yield* this.use(Store).query('shift-feedback-reason', { filter: { slug: LOVE_SLUG } });
    return found.length === 1 ? (found[0] ?? null) : null;
  }
}
