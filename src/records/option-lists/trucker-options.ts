import { Service } from '@core/services/service';
import { QueryAll } from '@data/loading/query-all';
import { recordLists } from '@data/loading/record-list';

const TYPE = 'trucker-options-service.trucker';
const QUERY = { sort: 'is-managed,company-name', include: 'broker' };

export class TruckerOptions extends Service {
  readonly forBranch = recordLists(this, TYPE, (broker) => ({
    query: { ...QUERY, filter: { broker } },
    holds: (trucker) => trucker.brokerId === broker,
    // Approving an application creates a trucker.
    changesWith: ['trucker-application-approval'],
  }));

  search(filter: object) {
    return this.use(QueryAll).perform(TYPE, { ...QUERY, filter });
  }
}
