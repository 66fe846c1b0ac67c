import { Route } from '@core/router/route';
import { modelTask } from '@data/loading/model-task';
import { findRecordOrRedirect } from '@data/loading/record-behaviours';
import { Store } from '@data/store/store';
import { pageTitle } from '@session/layout/title-bar';
import { INCLUDES } from '../order-includes';
import { orderTitle } from '../order-labels';

export class OrderRoute extends Route {
  override behaviours = [pageTitle(() => orderTitle(this.id))];

  get id(): string {
    return this.param('material_purchase_order_id');
  }

  override modelTask = modelTask(
    this,
    { preload: () => this.use(Store).peek('material-purchase-order', this.id) },
    function* () {
      try {
        return yield* findRecordOrRedirect(this, {
          type: 'material-purchase-order',
          id: this.id,
          query: { include: INCLUDES },
          message: null,
        });
      } catch (failure) {
        const storedOrder = this.use(Store).peek('material-purchase-order', this.id);
        if (storedOrder) return storedOrder;

        throw failure;
      }
    },
  );
}
