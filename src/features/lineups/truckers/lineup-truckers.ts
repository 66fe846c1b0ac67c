import { Service } from '@core/services/service';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { recordLists } from '@data/loading/record-list';
import type { Maybe } from '@lib/values/presence';
import { INCLUDES } from '@records/customers/customer-trucker-lite';
import type { ViewTrucker } from '@records/lineup-view/parties';

interface BranchTruckers {
  /** The truckers that customers hire themselves. */
  directTruckers: readonly RecordOf<'customer-trucker-lite.customer-trucker'>[];
  brokerTruckers: readonly ViewTrucker[];
}

/** A branch's truckers, shared by every lineup panel and form. */
export class LineupTruckers extends Service {
  private readonly directTruckers = recordLists(this, 'customer-trucker-lite.customer-trucker', (broker) => ({
    query: { filter: { broker }, include: INCLUDES },
  }));

  private readonly brokerTruckers = recordLists(this, 'lineup-view-only.trucker', (broker) => ({
    query: { filter: { broker }, sort: 'is-managed,company-name' },
    // Approving an application creates a trucker.
    changesWith: ['trucker-application-approval'],
  }));

  fetchTruckersForBroker = task(this, { policy: 'enqueue' }, function* (broker: Maybe<string>): Flow<
    BranchTruckers | undefined
  > {
    if (!broker) return undefined;

    return {
      directTruckers: yield* this.directTruckers(broker).load(),
      brokerTruckers: yield* this.brokerTruckers(broker).load(),
    };
  });
}
