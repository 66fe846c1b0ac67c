import { Service } from '@core/services/service';
import { QueryAll } from '@data/loading/query-all';
import { recordLists } from '@data/loading/record-list';

const TYPE = 'trucker-options-service.trucker';
const QUERY = { sort: 'is-managed,company-name', include: 'broker' };

/** A trucker comes into being when its application is approved. */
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
