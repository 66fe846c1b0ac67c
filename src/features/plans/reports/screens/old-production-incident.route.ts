import { Route } from '@core/router/route';
import type { Flow, Run } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { Store } from '@data/store/store';

export class OldProductionIncidentRoute extends Route {
  private readonly redirectTask = task(this, { policy: 'restartable' }, function* (): Flow {
    const incident = yield* this.use(Store).find(
      'production-incident',
      this.param('production_incident_id'),
      { reload: true, include: 'job-production-plan' },
    );
    if (!incident.jobProductionPlanId) throw new Error('This incident does not belong to a plan.');

    this.replaceWith(
      'browse.branches.show.customers.show.job-production-plans.show.production-incidents.show',
      {
        params: { ...this.params, job_production_plan_id: incident.jobProductionPlanId },
      },
    );
  });

  override beforeModel(): Run<void> {
    return this.redirectTask.perform();
  }
}
