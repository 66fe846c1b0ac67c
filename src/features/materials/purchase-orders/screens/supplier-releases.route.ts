import { tracked } from '@core/reactive/tracked';
import { Route } from '@core/router/route';
import { Screen } from '@core/router/screen';
import { modelTask } from '@data/loading/model-task';
import { QueryAll } from '@data/loading/query-all';
import { isListed } from '@data/loading/record-list';
import { Store } from '@data/store/store';
import { MaterialSupplierRoute } from '@session/perspectives/material-supplier-route';
import { LISTED_RELEASE_INCLUDES } from '../releases/listed-releases';

class SupplierReleasesScreen extends Screen {
  @tracked accessor token = '';
}

export class SupplierReleasesRoute extends Route {
  override screen = this.screenState(SupplierReleasesScreen);

  override modelTask = modelTask(this, function* () {
    const supplier = yield* this.enclosing(MaterialSupplierRoute).modelTask.wait();

    return yield* this.use(QueryAll).perform('material-purchase-order-release', {
      filter: { materialSupplier: supplier.id, status: 'approved', active: true },
      include: `${LISTED_RELEASE_INCLUDES},redemption`,
    });
  });

  override setup(): void {
    this.screen.token = '';
  }

  /**
   * The releases in the store that match the filters. So a release stays in the list after it was redeemed. A token must match as
   * a whole.
   */
  get releases() {
    const store = this.use(Store);
    const token = this.screen.token.trim().toLowerCase();

    return store.peekAll('material-purchase-order-release').filter((release) => {
      const order = release.purchaseOrderId
        ? store.peek('material-purchase-order', release.purchaseOrderId)
        : undefined;

      return (
        isListed(release) &&
        (release.status === 'approved' || release.status === 'redeemed') &&
        order?.isManagingRedemption &&
        order.materialSupplierId === this.param('material_supplier_id') &&
        (!token || release.releaseTokens.includes(token))
      );
    });
  }
}
