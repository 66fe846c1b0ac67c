import { Route } from '@core/router/route';
import { queryParam, Screen } from '@core/router/screen';
import { modelTask } from '@data/loading/model-task';
import { rollbackOnDeactivate } from '@data/loading/record-behaviours';
import { Store } from '@data/store/store';

class NewTypeScreen extends Screen {
  @queryParam({ as: 'parentMaterialTypeId', refreshModel: true }) accessor parentMaterialTypeId = '';
  @queryParam({ as: 'materialSupplierId', refreshModel: true }) accessor materialSupplierId = '';
}

export class NewTypeRoute extends Route {
  override screen = this.screenState(NewTypeScreen);
  override behaviours = [rollbackOnDeactivate()];

  override modelTask = modelTask(this, function* () {
    const store = this.use(Store);
    const { parentMaterialTypeId: parentId } = this.screen;
    const supplierId = this.params.material_supplier_id ?? this.screen.materialSupplierId;

    const parentMaterialType = parentId ? yield* store.find('material-type', parentId) : null;
    const materialSupplier = supplierId ? yield* store.find('material-supplier', supplierId) : null;

    return store.create('material-type', { parentMaterialType, materialSupplier });
  });
}
