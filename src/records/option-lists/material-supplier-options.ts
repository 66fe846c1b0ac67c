import { Service } from '@core/services/service';
import { QueryAll } from '@data/loading/query-all';
import { recordLists } from '@data/loading/record-list';

export class MaterialSupplierOptions extends Service {
  readonly forBranch = recordLists(this, 'material-supplier', (broker) => ({
    query: { filter: { broker }, include: 'broker' },
    holds: (supplier) => supplier.brokerId === broker,
    orderBy: (supplier) => supplier.name,
  }));

  search(filter: object) {
    return this.use(QueryAll).perform('material-supplier', { filter, sort: 'name', include: 'broker' });
  }
}
