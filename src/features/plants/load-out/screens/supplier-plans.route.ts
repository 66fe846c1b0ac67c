import { Route } from '@core/router/route';
import { queryParam } from '@core/router/screen';
import type { RecordOf } from '@core/store/record-types';
import { modelTask } from '@data/loading/model-task';
import { QueryAll } from '@data/loading/query-all';
import { DayScreen } from '@features/plants/site-days/dated-screen';
import { STANDING_STATUSES } from '@records/plans/status/plan-statuses';
import { hideSidebar } from '@session/layout/sidebar';
import { MaterialSupplierRoute } from '@session/perspectives/material-supplier-route';

class SupplierPlansScreen extends DayScreen {
  @queryParam({ as: 'startDate', refreshModel: true, replace: true }) accessor selectedDate = '';
}

export interface SiteDayPlans {
  site: RecordOf<'material-site'>;
  plans: readonly RecordOf<'job-production-plan'>[];
}

/** Lists the plans of one day that load at the supplier's active sites or deliver there. */
export class SupplierPlansRoute extends Route {
  override screen = this.screenState(SupplierPlansScreen);
  override behaviours = [hideSidebar()];

  override modelTask = modelTask(this, function* () {
    const supplier = yield* this.enclosing(MaterialSupplierRoute).modelTask.wait();
    const { day } = this.screen;
    const sites = supplier.materialSites.filter((site) => site.isActive);

    const plans = yield* this.use(QueryAll).perform('job-production-plan', {
      ids: { 'material-site': sites.map(({ id }) => id) },
      filter: { 'start-on': day, status: STANDING_STATUSES.text },
      include: 'job-production-plan-material-sites,job-production-plan-material-sites.material-site,customer',
      meta: { job_production_plans: 'contacts' },
    });

    const siteDays = sites
      .map((site) => ({
        site,
        plans: plans.filter((plan) =>
          plan.jobProductionPlanMaterialSites.some((link) => link.materialSiteId === site.id),
        ),
      }))
      .filter((siteDay) => siteDay.plans.length > 0);

    // The view shows this day. So a page that stays open over midnight changes the day together with its plans.
    return { day, siteDays };
  });
}
