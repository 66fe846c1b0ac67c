import { Service } from '@core/services/service';
import type { Flow } from '@core/tasks/run';
import { orIfFailed, orIfRefused } from '@data/loading/or-if-refused';
import { UiStorage } from '@platform/storage/ui-storage';
import { BusinessUnitOptions } from '@records/option-lists/business-unit-options';

const MATERIAL_TYPES = 'defaultSelectedUltimateMaterialTypes';
const BUSINESS_UNITS = 'defaultSelectedBusinessUnits';

/** The filters that the plan list and the planning board begin with on this device. */
export class PlanFilterDefaults extends Service {
  get materialTypes(): readonly string[] {
    return this.#listUnder(MATERIAL_TYPES);
  }

  set materialTypes(names: readonly string[]) {
    this.use(UiStorage).set(MATERIAL_TYPES, names);
  }

  /**
   * Returns the saved business units of this branch. The device stores one list for all branches. If the branch's units could
   * not be loaded, this returns undefined.
   */
  *businessUnitIds(branchId: string): Flow<string[] | undefined> {
    const savedIds = this.#listUnder(BUSINESS_UNITS);
    if (savedIds.length === 0) return [];

    const units = this.use(BusinessUnitOptions).forBranch(branchId).load();
    const inScope = yield* orIfFailed(orIfRefused(units, []), undefined);
    return inScope && savedIds.filter((id) => inScope.some((unit) => unit.id === id));
  }

  #listUnder(key: string): readonly string[] {
    const stored = this.use(UiStorage).get(key);
    return Array.isArray(stored) ? stored.map(String) : [];
  }
}
