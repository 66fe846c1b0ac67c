import { Route } from '@core/router/route';
import { modelTask } from '@data/loading/model-task';
import { rollbackOnDeactivate } from '@data/loading/record-behaviours';
import { Store } from '@data/store/store';
import { MaterialSupplierRoute } from '@session/perspectives/material-supplier-route';

export class NewSiteRoute extends Route {
  override behaviours = [rollbackOnDeactivate()];

  override modelTask = modelTask(this, function* () {
    const materialSupplier = yield* this.enclosing(MaterialSupplierRoute).modelTask.wait();
    const { planRequiresSupplierSpecificMaterialTypes, planRequiresSiteSpecificMaterialTypes } =
      materialSupplier;

    return this.use(Store).create('material-site', {
      materialSupplier,
      planRequiresSupplierSpecificMaterialTypes,
      planRequiresSiteSpecificMaterialTypes,
    });
  });
}
