import { errorObjectsOf } from '@core/errors/server-error';
import { Route } from '@core/router/route';
import { modelTask } from '@data/loading/model-task';
import { Store } from '@data/store/store';
import { pageTitle } from '@session/layout/title-bar';
import { BRANCH } from '@session/navigation/perspectives';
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
      const store = this.use(Store);

      try {
        return yield* store.find('material-purchase-order', this.id, { reload: true, include: INCLUDES });
      } catch (failure) {
        const held = store.peek('material-purchase-order', this.id);

        if (errorObjectsOf(failure)[0]?.status === '404') {
          held?.unloadRecord();
          this.replaceWith(`${BRANCH}.material-purchase-orders`);
        } else if (held) return held;

        throw failure;
      }
    },
  );
}
