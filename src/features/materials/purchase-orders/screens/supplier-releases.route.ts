import { tracked } from '@core/reactive/tracked';
import { Route } from '@core/router/route';
import { Screen } from '@core/router/screen';
import type { RecordOf } from '@core/store/record-types';
import { modelTask } from '@data/loading/model-task';
import { QueryAll } from '@data/loading/query-all';
import { isListed } from '@data/loading/record-list';
import { rereadOthers } from '@data/loading/reread-others';
import { Store } from '@data/store/store';
import { MaterialSupplierRoute } from '@session/perspectives/material-supplier-route';
import { LISTED_RELEASE_INCLUDES } from '../releases/listed-releases';

type Release = RecordOf<'material-purchase-order-release'>;

class SupplierReleasesScreen extends Screen {
  @tracked accessor token = '';
}

export class SupplierReleasesRoute extends Route {
  override screen = this.screenState(SupplierReleasesScreen);

  override modelTask = modelTask(this, function* () {
    const supplier = yield* this.enclosing(MaterialSupplierRoute).modelTask.wait();
    const queryAll = this.use(QueryAll);

    const returned = yield* queryAll.perform('material-purchase-order-release', {
      filter: { materialSupplier: supplier.id, status: 'approved', active: true },
      include: `${LISTED_RELEASE_INCLUDES},redemption`,
    });

    const shown = this.releasesOfSupplier.filter(({ status }) => status === 'approved');
    yield* rereadOthers({ shown, returned }, (ids) => queryAll.byIds('material-purchase-order-release', ids));
    return returned;
  });

  override setup(): void {
    this.screen.token = '';
  }

  /** The releases that match the typed token. It must match as a whole. */
  get releases(): Release[] {
    const token = this.screen.token.trim().toLowerCase();

    return this.releasesOfSupplier.filter((release) => !token || release.releaseTokens.includes(token));
  }

  /** All releases in the store that the supplier redeems. So a release stays in the list after it was redeemed. */
  private get releasesOfSupplier(): Release[] {
    const store = this.use(Store);

    return store.peekAll('material-purchase-order-release').filter((release) => {
      const order = release.purchaseOrderId
        ? store.peek('material-purchase-order', release.purchaseOrderId)
        : undefined;

      return (
        isListed(release) &&
        (release.status === 'approved' || release.status === 'redeemed') &&
        order?.isManagingRedemption &&
        order.materialSupplierId === this.param('material_supplier_id')
      );
    });
  }
}
