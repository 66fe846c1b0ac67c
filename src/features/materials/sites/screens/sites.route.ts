import { Route } from '@core/router/route';
import { modelTask } from '@data/loading/model-task';
import { QueryAll } from '@data/loading/query-all';
import { pagedModelTask } from '@data/paging/paged-model-task';
import { BranchRoute } from '@session/perspectives/branch-route';
import { MaterialSupplierRoute } from '@session/perspectives/material-supplier-route';
import { BranchSiteFilters, SiteFilters } from '../site-filters';

const INCLUDES = 'material-supplier,material-supplier.broker,children,parent,parent.active-child';
export const WITH_MATERIALS = `${INCLUDES},supply-material-types,dump-material-types`;

export class SupplierSitesRoute extends Route {
  override screen = this.screenState(SiteFilters);

  override modelTask = pagedModelTask(this, 'material-site', function* () {
    const supplier = yield* this.enclosing(MaterialSupplierRoute).modelTask.wait();

    return { filter: { 'material-supplier': supplier.id }, sort: 'name', include: INCLUDES };
  });

  override setup(): void {
    this.screen.enter(this.param('material_supplier_id'));
  }
}

export class BranchSitesRoute extends Route {
  override screen = this.screenState(BranchSiteFilters);

  override modelTask = modelTask(this, function* () {
    const branch = yield* this.enclosing(BranchRoute).modelTask.wait();

    return yield* this.use(QueryAll).perform('material-site', {
      filter: { broker: branch.id },
      sort: 'name',
      include: WITH_MATERIALS,
    });
  });

  override setup(): void {
    this.screen.enter(this.param('branch_id'));
  }
}
