import { isGone } from '@core/errors/server-error';
import { Service } from '@core/services/service';
import type { RecordOf } from '@core/store/record-types';
import type { Flow, Run } from '@core/tasks/run';
import { spawn } from '@core/tasks/spawn';
import { LoadedOnce } from '@data/loading/loaded-once';
import { QueryAll } from '@data/loading/query-all';
import { recordLists } from '@data/loading/record-list';
import { Store } from '@data/store/store';

type Supplier = RecordOf<'material-supplier'>;

export class MaterialSupplierOptions extends Service {
  readonly forBranch = recordLists(this, 'material-supplier', (broker) => ({
    query: { filter: { broker }, include: 'broker' },
    holds: (supplier) => supplier.brokerId === broker,
    orderBy: (supplier) => supplier.name,
  }));

  readonly ofActiveBranches = new LoadedOnce(this, () => this.loadOfActiveBranches());

  search(filter: object): Run<Supplier[]> {
    return this.use(QueryAll).perform('material-supplier', { filter, sort: 'name', include: 'broker' });
  }

  /** Loads a supplier again. If the server no longer knows it, pickers stop offering it, and this returns undefined. */
  findRecord(id: string): Run<Supplier | undefined> {
    return spawn(this, function* (): Flow<Supplier | undefined> {
      try {
        return yield* this.use(Store).find('material-supplier', id, { reload: true, include: 'broker' });
      } catch (failure) {
        if (!isGone(failure)) throw failure;
        return undefined;
      }
    });
  }

  private *loadOfActiveBranches(): Flow<Supplier[]> {
    const branches = yield* this.use(QueryAll).perform('broker');
    const activeIds = branches.filter(({ isActive }) => isActive).map(({ id }) => id);

    // A blank filter would return the suppliers of every branch.
    return activeIds.length > 0 ? yield* this.search({ broker: activeIds }) : [];
  }
}
