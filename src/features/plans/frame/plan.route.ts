import type { Behaviour } from '@core/router/behaviour';
import { Route } from '@core/router/route';
import { modelTask } from '@data/loading/model-task';
import { Store } from '@data/store/store';
import { pageTitle } from '@session/layout/title-bar';
import { PLAN_SHOW_QUERY } from './plan-show-query';
import { planTitle } from './plan-title';

/** Loads the plan once for its page and for the screens beneath it. */
export class PlanRoute extends Route {
  override behaviours: Behaviour[] = [
    pageTitle(() => (this.modelTask.value ? planTitle(this.modelTask.value) : 'Plan')),
  ];

  override modelTask = modelTask(this, () =>
    this.use(Store).find('job-production-plan', this.jobProductionPlanId, {
      ...PLAN_SHOW_QUERY,
      reload: true,
    }),
  );

  /** Available before the plan has loaded. */
  get jobProductionPlanId(): string {
    return this.param('job_production_plan_id');
  }
}
