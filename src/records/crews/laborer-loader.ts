import { Service } from '@core/services/service';
import { recordLists } from '@data/loading/record-list';

/** The people whom a customer can put on its crews. */
export class LaborerLoader extends Service {
  readonly forCustomer = recordLists(this, 'laborer-for-selection', (customerId) => ({
    query: {
      filter: { organization: `Customer|${customerId}`, 'is-active': true },
      include: 'labor-classification,user',
    },
    orderBy: (laborer) => laborer.nickname,
    refreshes: 'all',
  }));
}
