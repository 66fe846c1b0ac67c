import type { MaterialQuantity } from '@features/materials/demand-forecast/material-quantities';
import { groupToMap } from '@lib/lists/group-by';
import { sortByCharacterCode } from '@lib/lists/sort-by';
import { uniq } from '@lib/lists/uniq';
import { compact, type Maybe } from '@lib/values/presence';

/**
 * Returns the sites between which a forecast's materials are hauled, by name. The keys are the ids of their suppliers. With a
 * `supplierId`, only the sites of that supplier are left.
 */
export function materialSitesBySupplier(
  quantities: readonly Pick<MaterialQuantity, 'site' | 'otherSite'>[],
  supplierId?: Maybe<string>,
) {
  const sites = uniq(compact(quantities.flatMap(({ site, otherSite }) => [site, otherSite])));

  return groupToMap(
    sortByCharacterCode(sites, 'name').filter(
      (site) => !supplierId || site.materialSupplierId === supplierId,
    ),
    (site) => site.materialSupplierId,
  );
}
