import { Service } from '@core/services/service';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { LoadedOnce } from '@data/loading/loaded-once';
import { QueryAll } from '@data/loading/query-all';

/** The branches with what they stand for. Loaded once, however often the start page is shown. */
export class BranchValues extends Service {
  readonly branches = new LoadedOnce(this, () => this.load());

  private *load(): Flow<RecordOf<'broker'>[]> {
    return yield* this.use(QueryAll).perform('broker', { include: 'culture-values' });
  }
}
