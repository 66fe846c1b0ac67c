import { Service } from '@core/services/service';
import { QueryAll } from '@data/loading/query-all';
import { recordLists } from '@data/loading/record-list';

const TYPE = 'trucker-options-service.trucker';
const QUERY = { sort: 'is-managed,company-name', include: 'broker' };
/** Approving an application creates a trucker. */
const changesWith = ['trucker-application-approval'] as const;

export class TruckerOptions extends Service {
  readonly forBranch = recordLists(this, TYPE, (broker) => ({
    query: { ...QUERY, filter: { broker } },
    holds: (trucker) => trucker.brokerId === broker,
    changesWith,
  }));

  readonly controlledByBranch = recordLists(this, TYPE, (broker) => ({
    query: { ...QUERY, filter: { broker, 'is-controlled-by-broker': true } },
    changesWith,
  }));

  search(filter: object) {
    return this.use(QueryAll).perform(TYPE, { ...QUERY, filter });
  }
}
