import { Route } from '@core/router/route';
import { modelTask, type ModelTask } from '@data/loading/model-task';
import { Store } from '@data/store/store';
import type { MaterialSite } from '@records/sites/material-site';
import { pageTitle } from '@session/layout/title-bar';
import { MaterialSupplierRoute } from '@session/perspectives/material-supplier-route';

const INCLUDES = [
  'material-supplier',
  'parent',
  'parent.active-child',
  'parent.children',
  'supply-material-types',
  'supply-material-types.material-mix-designs',
  'dump-material-types',
  'dump-material-types.material-mix-designs',
  'default-operations-contact',
  'job-sites',
  'job-sites.customer',
].join(',');

/** Loads a material site once for all of its tabs. */
export class MaterialSiteRoute extends Route {
  override behaviours = [pageTitle(() => this.modelTask.value?.name)];

  get id(): string {
    return this.param('material_site_id');
  }

  override modelTask: ModelTask<MaterialSite> = modelTask(this, function* () {
    // The supplier's route checks whether the user may see the supplier.
    yield* this.enclosing(MaterialSupplierRoute).modelTask.wait();

    return yield* this.use(Store).find('material-site', this.id, { reload: true, include: INCLUDES });
  });
}
