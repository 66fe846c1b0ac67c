import { Service } from '@core/services/service';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { LoadedOnce } from '@data/loading/loaded-once';
import { QueryAll } from '@data/loading/query-all';

/** Loads the branches with their values, once for all visits to the start page. */
export class BranchValues extends Service {
  readonly branches = new LoadedOnce(this, () => this.load());

  private *load(): Flow<RecordOf<'broker'>[]> {
    return yield* this.use(QueryAll).perform('broker', { include: 'culture-values' });
  }
}
