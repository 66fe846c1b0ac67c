import { Service } from '@core/services/service';
import { QueryAll } from '@data/loading/query-all';
import { recordLists } from '@data/loading/record-list';

const TYPE = 'driver-options-service.driver';

const QUERY = {
  sort: 'name',
  include: 'trucker-memberships,trucker-memberships.organization',
  fields: {
    users: 'name,is-suspended-from-driving',
    'trucker-memberships': 'organization',
    organizations: 'id',
    truckers: 'id',
  },
};

export class DriverOptions extends Service {
  readonly forTrucker = recordLists(this, TYPE, (truckerId) => ({
    query: { ...QUERY, filter: { 'having-trucker-membership-with': truckerId } },
    holds: (driver) => driver.truckerMemberships.some(({ organizationId }) => organizationId === truckerId),
    orderBy: (driver) => driver.name,
    changesWith: ['trucker-membership'],
  }));

  search(text: string, truckerId: string) {
    return this.use(QueryAll).perform(TYPE, {
      ...QUERY,
      filter: { 'name-like': text, 'having-trucker-membership-with': truckerId },
    });
  }
}
