import { Service } from '@core/services/service';
import { QueryAll } from '@data/loading/query-all';
import { RecordList, type RecordListRules, recordLists } from '@data/loading/record-list';
import type { Maybe } from '@lib/values/presence';
import type { MaterialTypeOption } from '../materials/material-type-options-service';

const TYPE = 'material-type-options-service.material-type';
const INCLUDE = 'material-supplier,supply-material-sites,dump-material-sites';

export class MaterialTypeOptions extends Service {
  readonly all = new RecordList(this, 'material-type', { query: {}, holds: () => true });

  /** The materials without a supplier. */
  readonly generic = new RecordList(this, TYPE, matching({ has_material_supplier: false }));

  readonly forSupplier = recordLists(this, TYPE, (supplierId) => ({
    ...matching({ 'material-supplier': supplierId }),
    refreshes: 'all',
  }));

  /** The generic materials, and those of the branch's suppliers. */
  readonly forBranch = recordLists(this, TYPE, (broker) => matching({ broker }));

  /** The topmost materials of the tree, such as "Asphalt Mixture". */
  readonly baseTypesOfBranch = recordLists(this, 'material-type', (broker) => ({
    query: {
      filter: { 'parent-material-type': '', broker },
      include: 'parent-material-type',
      sort: 'qualified-name',
    },
    holds: (type, wasReturned) => wasReturned && !type.parentMaterialTypeId,
  }));

  readonly unavailabilities = new RecordList(this, 'material-type-unavailability', { query: {} });

  isUnavailableAt(typeId: Maybe<string>, time: Maybe<Date>): boolean {
    return (this.unavailabilities.value ?? []).some(
      ({ materialTypeId, startAt, endAt }) =>
        materialTypeId === typeId && !!time && !!startAt && startAt < time && (!endAt || time < endAt),
    );
  }

  /** The filter can have `q`, `broker`, `has_material_supplier` and so on. */
  search(filter: object) {
    return this.use(QueryAll).perform(TYPE, { filter, include: INCLUDE });
  }
}

function matching(filter: object): RecordListRules<MaterialTypeOption> {
  return {
    query: { filter, include: INCLUDE },
    orderBy: (type) => type.fullyQualifiedName,
  };
}
