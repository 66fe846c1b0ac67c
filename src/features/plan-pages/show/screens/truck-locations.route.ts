import { Route } from '@core/router/route';
import { FlashMessages } from '@platform/flash/flash-messages';

export class TruckLocationsRoute extends Route {
  override beforeModel(): void {
    this.use(FlashMessages).info(
      'Truck Locations view is no longer available. Redirecting to Plan Monitoring view which offers live location tracking and much more.',
    );
    this.replaceWith('browse.branches.show.customers.show.monitor.job-production-plan-monitoring', {
      query: { hideSelector: true, planId: this.param('job_production_plan_id') },
    });
  }
}
