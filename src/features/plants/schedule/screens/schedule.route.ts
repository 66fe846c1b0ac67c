import { Route } from '@core/router/route';
import { modelTask } from '@data/loading/model-task';
import { QueryAll } from '@data/loading/query-all';
import { fullWidth } from '@session/layout/container';
import { hideSidebar } from '@session/layout/sidebar';
import { MaterialSupplierRoute } from '@session/perspectives/material-supplier-route';
import { ScheduleScreen, SiteScheduleScreen } from '../schedule-screen';

export class SupplierScheduleRoute extends Route {
  override screen = this.screenState(ScheduleScreen);
  override behaviours = [hideSidebar(), fullWidth()];

  override modelTask = modelTask(this, function* () {
    const supplier = yield* this.enclosing(MaterialSupplierRoute).modelTask.wait();

    return yield* this.use(QueryAll).perform('material-site', {
      filter: { 'material-supplier': supplier.id },
      include: 'material-supplier',
    });
  });
}

export class SiteScheduleRoute extends Route {
  override screen = this.screenState(SiteScheduleScreen);
}
