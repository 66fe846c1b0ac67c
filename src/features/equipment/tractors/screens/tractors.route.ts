import { Route } from '@core/router/route';
import type { RecordOf } from '@core/store/record-types';
import { modelTask } from '@data/loading/model-task';
import { QueryAll } from '@data/loading/query-all';
import { isListed } from '@data/loading/record-list';
import { Store } from '@data/store/store';
import { TruckerRoute } from '@session/perspectives/trucker-route';

export class TractorsRoute extends Route {
  override modelTask = modelTask(this, function* () {
    const trucker = yield* this.enclosing(TruckerRoute).modelTask.wait();

    return yield* this.use(QueryAll).perform('tractor', {
      filter: { trucker: trucker.id },
      include: 'trucker,trailers,brokered-tractor',
      meta: { tractor: 'current_user_can_destroy' },
    });
  });

  /** The trucker's tractors. Those in service come first, and "9" comes before "10". */
  get tractors(): RecordOf<'tractor'>[] {
    return this.use(Store)
      .peekAll('tractor')
      .filter((tractor) => isListed(tractor) && tractor.truckerId === this.param('trucker_id'))
      .toSorted(
        (a, b) =>
          Number(b.inService) - Number(a.inService) ||
          (a.number ?? '').localeCompare(b.number ?? '', 'en', { numeric: true }),
      );
  }
}
