import { Service } from '@core/services/service';
import { recordLists } from '@data/loading/record-list';

const TYPE = 'customer-options-service.customer';
const QUERY = { sort: 'company-name', include: 'broker,broker-customer-vendor' };

export class CustomerOptions extends Service {
  readonly forBranch = recordLists(this, TYPE, (broker) => ({
    query: { ...QUERY, filter: { broker } },
    holds: (customer) => customer.brokerId === broker,
    orderBy: (customer) => customer.companyName,
    refreshes: { sinceFilter: 'updated_at_min' },
    // Approving an application creates a customer.
    changesWith: ['customer-application-approval'],
  }));
}
