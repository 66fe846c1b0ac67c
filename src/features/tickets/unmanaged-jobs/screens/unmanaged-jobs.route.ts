import { Route } from '@core/router/route';
import { queryParam, Screen } from '@core/router/screen';
import { modelTask } from '@data/loading/model-task';
import { QueryAll } from '@data/loading/query-all';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { MaterialSupplierRoute } from '@session/perspectives/material-supplier-route';

const INCLUDE = 'trip,trip.origin,trip.destination,material-site,material-type,source,sales-customer';

export class UnmanagedJobsScreen extends Screen<UnmanagedJobsRoute> {
  @queryParam({ as: 'transactionDate', refreshModel: true, replace: true }) accessor transactionDate = '';
  @queryParam({ as: 'rawJobNumber', replace: true }) accessor rawJobNumber = '';

  get day(): string {
    return this.use(NavHierarchy).dayOrToday(this.transactionDate);
  }
}

/** Lists what a supplier sold on a day under job numbers that belong to no plan. */
export class UnmanagedJobsRoute extends Route {
  override screen = this.screenState(UnmanagedJobsScreen);

  override modelTask = modelTask(this, function* () {
    // Today's date depends on the supplier's zone.
    yield* this.enclosing(MaterialSupplierRoute).modelTask.wait();

    return yield* this.use(QueryAll).perform('material-transaction', {
      filter: {
        'material-supplier': this.param('material_supplier_id'),
        'transaction-date': this.screen.day,
        status: 'unmatched',
        'source-type': 'RawMaterialTransaction',
      },
      include: INCLUDE,
    });
  });
}
