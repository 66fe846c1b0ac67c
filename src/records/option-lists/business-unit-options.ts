import { Service } from '@core/services/service';
import { recordLists } from '@data/loading/record-list';

export class BusinessUnitOptions extends Service {
  readonly forBranch = recordLists(this, 'business-unit', (broker) => ({
    query: { filter: { broker }, include: 'broker' },
    holds: (unit) => unit.brokerId === broker,
    orderBy: (unit) => unit.companyName,
  }));
}
