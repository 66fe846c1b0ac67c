import { Service } from '@core/services/service';
import { QueryAll } from '@data/loading/query-all';
import { recordLists } from '@data/loading/record-list';

const TYPE = 'customer-options-service.customer';
const QUERY = { sort: 'company-name', include: 'broker,broker-customer-vendor' };
/** Approving an application creates a customer. */
const changesWith = ['customer-application-approval'] as const;

export class CustomerOptions extends Service {
  readonly forBranch = recordLists(this, TYPE, (broker) => ({
    query: { ...QUERY, filter: { broker } },
    holds: (customer) => customer.brokerId === broker,
    orderBy: (customer) => customer.companyName,
    refreshes: { sinceFilter: 'updated_at_min' },
    changesWith,
  }));

  readonly controlledByBranch = recordLists(this, TYPE, (broker) => ({
    query: { ...QUERY, filter: { broker, 'is-controlled-by-broker': true } },
    changesWith,
  }));

  search(filter: object) {
    return this.use(QueryAll).perform(TYPE, { ...QUERY, filter, maxConcurrency: 1 });
  }
}
