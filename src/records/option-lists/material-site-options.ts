import { Service } from '@core/services/service';
import type { Flow } from '@core/tasks/run';
import { QueryAll } from '@data/loading/query-all';
import { recordLists } from '@data/loading/record-list';
import { Store } from '@data/store/store';

export class MaterialSiteOptions extends Service {
  readonly activeInBranch = recordLists(this, 'material-site', (broker) => ({
    query: { filter: { broker, is_active_effective: true }, include: 'material-supplier' },
    orderBy: (site) => site.name,
    refreshes: 'all',
  }));

  /** With the sites that have closed. */
  readonly forBranch = recordLists(this, 'material-site', (broker) => ({
    query: { filter: { broker }, include: 'material-supplier' },
    orderBy: (site) => site.name,
    refreshes: 'all',
  }));

  readonly forSupplier = recordLists(this, 'material-site', (supplierId) => ({
    query: { filter: { 'material-supplier': supplierId }, include: 'material-supplier' },
    holds: (site) => site.materialSupplierId === supplierId,
    orderBy: (site) => site.name,
    refreshes: 'all',
  }));

  /** Searches the light copies. The filter can have `broker`, `operating_status`, `q` and so on. */
  search(filter: object) {
    return this.use(QueryAll).perform('material-sites-list.material-site', {
      filter,
      sort: 'name',
      include: 'material-supplier.broker',
    });
  }

  /** Searches the active sites of all branches, because there are too many to list. */
  searchEverywhere(q: string) {
    return this.use(QueryAll).perform('material-site', {
      filter: { operating_status: 'active', q },
      sort: 'name',
      include: 'material-supplier',
    });
  }

  /** Loads the sites that are not in the store yet. */
  *hold(ids: readonly string[]): Flow {
    const missing = ids.filter((id) => !this.use(Store).peek('material-site', id));

    yield* this.use(QueryAll).byIds('material-site', missing);
  }

  /** Reloads a site, with the materials that it supplies. */
  findRecord(id: string) {
    return this.use(Store).find('material-site', id, { reload: true, include: 'supply-material-types' });
  }
}
