import { Service } from '@core/services/service';
import { QueryAll } from '@data/loading/query-all';
import { recordLists } from '@data/loading/record-list';

export class BusinessUnitOptions extends Service {
  readonly forBranch = recordLists(this, 'business-unit', (broker) => ({
    query: { filter: { broker }, include: 'broker' },
    holds: (unit) => unit.brokerId === broker,
    orderBy: (unit) => unit.companyName,
  }));

  /** Finds units by a part of their name. The rest of the filter goes out unchanged. */
  search({ q, ...filter }: { q: string; broker?: string }) {
    return this.use(QueryAll).perform('business-unit', {
      filter: { ...filter, company_name: q },
      include: 'broker',
    });
  }
}
