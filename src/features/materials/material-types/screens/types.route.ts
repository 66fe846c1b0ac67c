import { Route } from '@core/router/route';
import { queryParam, Screen } from '@core/router/screen';
import { modelTask } from '@data/loading/model-task';
import { QueryAll } from '@data/loading/query-all';
import { MaterialSupplierRoute } from '@session/perspectives/material-supplier-route';

const INCLUDE = 'material-supplier,parent-material-type,material-sub-types';

class TypesScreen extends Screen {
  @queryParam({ refreshModel: true }) accessor parentMaterialId = '';
  @queryParam({ replace: true }) accessor includeSoftDeleted = false;
  @queryParam({ refreshModel: true, replace: true }) accessor showGeneric = false;
}

class AdminTypesScreen extends TypesScreen {
  @queryParam({ refreshModel: true, replace: true }) accessor materialSupplierId = '';
}

function parentFilter({ parentMaterialId }: TypesScreen) {
  return parentMaterialId && { 'parent-material-type': parentMaterialId };
}

export class SupplierTypesRoute extends Route {
  override screen = this.screenState(TypesScreen);

  override modelTask = modelTask(this, function* () {
    const { id } = yield* this.enclosing(MaterialSupplierRoute).modelTask.wait();
    const supplier = this.screen.showGeneric ? { 'for-material-suppliers': id } : { 'material-supplier': id };

    return yield* this.use(QueryAll).perform('material-type', {
      filter: { ...supplier, ...parentFilter(this.screen) },
      include: INCLUDE,
      sort: 'name',
    });
  });
}

/** Lists the generic types. If the user picks a supplier, it lists that supplier's types. */
export class AdminTypesRoute extends Route {
  override screen = this.screenState(AdminTypesScreen);

  override modelTask = modelTask(this, function* () {
    const { materialSupplierId: id, showGeneric } = this.screen;
    const supplier = !id
      ? { 'has-material-supplier': false }
      : showGeneric
        ? { 'for-material-suppliers': id }
        : { 'material-supplier': id };

    return yield* this.use(QueryAll).perform('material-type', {
      filter: { ...supplier, ...parentFilter(this.screen) },
      // The list itself lacks the suppliers' types. Without their sub types, each of their rows would send its own request.
      include: `${INCLUDE},material-sub-types.material-sub-types`,
      sort: 'name',
    });
  });
}
