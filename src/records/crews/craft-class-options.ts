import { Service } from '@core/services/service';
import type { RecordOf } from '@core/store/record-types';
import { type Loadable, mapLoadable } from '@core/tasks/loadable';
import type { Flow, Run } from '@core/tasks/run';
import { optionList } from '@data/loading/option-list';
import { QueryAll } from '@data/loading/query-all';
import { Store } from '@data/store/store';
import type { Maybe } from '@lib/values/presence';
import { untracked } from 'mobx';

type CraftClass = RecordOf<'craft-class'>;

/** The craft classes that a branch's pickers offer, loaded once for each branch. */
export class CraftClassOptions extends Service {
  private readonly loads = optionList(this, function* (branchId: string, isDriversOnly: boolean): Flow<
    CraftClass[]
  > {
    if (!branchId) return [];

    return yield* this.use(QueryAll).perform('craft-class', {
      filter: { broker: branchId, ...(isDriversOnly && { 'is-valid-for-drivers': true }) },
      include: 'craft,craft.broker',
    });
  });

  get all(): readonly CraftClass[] {
    return this.use(Store).peekAll('craft-class');
  }

  /** A load of all classes also serves those who want the drivers' only, but not the other way round. */
  getAllForOrganization(branchId: string, isDriversOnly = false): Run<unknown> {
    return this.loadFor(branchId, isDriversOnly).load();
  }

  forBranch(branchId: Maybe<string>, isDriversOnly = false): Loadable<CraftClass[]> {
    const id = branchId ?? '';

    return mapLoadable(this.loadFor(id, isDriversOnly), () => this.choicesFor(id, isDriversOnly));
  }

  /** Empty until the branch has been loaded; a view that reads it starts the load. */
  choicesFor(branchId: string, isDriversOnly = false): CraftClass[] {
    if (!this.loadFor(branchId, isDriversOnly).isLoaded) return [];

    return this.all.filter(
      ({ craft, isValidForDrivers }) => craft?.brokerId === branchId && (!isDriversOnly || isValidForDrivers),
    );
  }

  private loadFor(branchId: string, isDriversOnly: boolean) {
    const everyClass = this.loads(branchId, false);

    return isDriversOnly && !untracked(() => everyClass.isLoaded) ? this.loads(branchId, true) : everyClass;
  }
}
