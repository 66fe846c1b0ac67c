import { Service } from '@core/services/service';
import { QueryAll } from '@data/loading/query-all';
import { recordLists } from '@data/loading/record-list';

const TYPE = 'customer-options-service.customer';
const QUERY = { sort: 'company-name', include: 'broker,broker-customer-vendor' };

export class CustomerOptions extends Service {
  readonly forBranch = recordLists(this, TYPE, (broker) => ({
    query: { ...QUERY, filter: { broker } },
    holds: (customer) => customer.brokerId === broker,
    orderBy: (customer) => customer.companyName,
    refreshes: { sinceFilter: 'updated_at_min' },
  }));

  readonly controlledByBranch = recordLists(this, TYPE, (broker) => ({
    query: { ...QUERY, filter: { broker, 'is-controlled-by-broker': true } },
  }));

  search(filter: object) {
    return this.use(QueryAll).perform(TYPE, { ...QUERY, filter });
  }
}
