import { Service } from '@core/services/service';
import type { RecordOf } from '@core/store/record-types';
import type { Loadable } from '@core/tasks/loadable';
import type { Run } from '@core/tasks/run';
import { recordLists } from '@data/loading/record-list';
import type { Maybe } from '@lib/values/presence';
import { untracked } from 'mobx';

const INCLUDE = 'craft,craft.broker';

/** Loads the craft classes of a branch for pickers, once for each branch. */
export class CraftClassOptions extends Service {
  private readonly everyClass = recordLists(this, 'craft-class', (broker) => ({
    query: { filter: { broker }, include: INCLUDE },
    holds: ({ craft }) => craft?.brokerId === broker,
  }));

  private readonly driversClasses = recordLists(this, 'craft-class', (broker) => ({
    query: { filter: { broker, 'is-valid-for-drivers': true }, include: INCLUDE },
    holds: ({ craft }) => craft?.brokerId === broker,
  }));

  getAllForOrganization(branchId: string, isDriversOnly = false): Run<unknown> {
    return this.listFor(branchId, isDriversOnly).load();
  }

  forBranch(branchId: Maybe<string>, isDriversOnly = false): Loadable<readonly RecordOf<'craft-class'>[]> {
    return this.listFor(branchId, isDriversOnly).narrowed(
      (each) => !isDriversOnly || !!each.isValidForDrivers,
    );
  }

  /** If all classes are loaded already, they also serve a picker that offers only the drivers' classes. */
  private listFor(branchId: Maybe<string>, isDriversOnly: boolean) {
    const everyClass = this.everyClass(branchId);

    return isDriversOnly && !untracked(() => everyClass.value) ? this.driversClasses(branchId) : everyClass;
  }
}
