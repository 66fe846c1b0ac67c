import { Route } from '@core/router/route';

/** The address of a plan's monitoring beneath the plan. The fast menu needs it, because it knows only the plan's own ids. */
export class MonitoringOfPlanRoute extends Route {
  override beforeModel(): void {
    this.replaceWith('~monitor.job-production-plan-monitoring', {
      query: { hideSelector: true, planId: this.param('job_production_plan_id') },
    });
  }
}
