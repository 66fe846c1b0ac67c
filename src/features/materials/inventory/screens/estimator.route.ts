import { Route } from '@core/router/route';
import { queryParam, Screen } from '@core/router/screen';
import { modelTask } from '@data/loading/model-task';
import { QueryAll } from '@data/loading/query-all';

const OWNERS = 'material-site.material-supplier,material-type.material-supplier';

class EstimatorScreen extends Screen {
  /**
   * The time that both forms propose. For an estimate, it is when the stock was seen. For a forecast, it is when the forecast
   * ends.
   */
  @queryParam({ replace: true }) accessor at = '';
  @queryParam({ as: 'materialSite', refreshModel: true, replace: true }) accessor materialSite = '';
  @queryParam({ as: 'materialType', refreshModel: true, replace: true }) accessor materialType = '';
}

export class EstimatorRoute extends Route {
  override screen = this.screenState(EstimatorScreen);

  override modelTask = modelTask(this, function* () {
    const { materialSite, materialType } = this.screen;
    const queryAll = this.use(QueryAll);
    const filter = {
      'material-supplier': this.param('material_supplier_id'),
      ...(materialType && { 'material-type': materialType }),
      ...(materialSite && { 'material-site': materialSite }),
    };

    const estimates = yield* queryAll.perform('inventory-estimate', {
      filter,
      include: `material-site,created-by,material-type,${OWNERS}`,
    });
    const changes = yield* queryAll.perform('inventory-change', {
      filter,
      include: `material-site,material-type,${OWNERS}`,
    });

    return { estimates, changes };
  });
}
