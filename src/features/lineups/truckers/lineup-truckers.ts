import { Service } from '@core/services/service';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { QueryAll } from '@data/loading/query-all';
import type { Maybe } from '@lib/values/presence';
import { INCLUDES } from '@records/customers/customer-trucker-lite';
import type { ViewTrucker } from '@records/lineup-view/parties';

interface BranchTruckers {
  /** The links of the customers that hire truckers themselves. */
  directTruckers: readonly RecordOf<'customer-trucker-lite.customer-trucker'>[];
  brokerTruckers: readonly ViewTrucker[];
}

/** A branch's truckers, loaded once for every lineup panel and form. */
export class LineupTruckers extends Service {
  private readonly known = new Map<string, BranchTruckers>();

  fetchTruckersForBroker = task(this, { policy: 'enqueue' }, function* (broker: Maybe<string>): Flow<
    BranchTruckers | undefined
  > {
    if (!broker) return undefined;

    if (!this.known.has(broker)) {
      const queryAll = this.use(QueryAll);
      const filter = { broker };
      const directTruckers = yield* queryAll.perform('customer-trucker-lite.customer-trucker', {
        filter,
        include: INCLUDES,
      });
      const brokerTruckers = yield* queryAll.perform('lineup-view-only.trucker', {
        filter,
        sort: 'is-managed,company-name',
      });

      this.known.set(broker, { directTruckers, brokerTruckers });
    }

    return this.known.get(broker);
  });
}
