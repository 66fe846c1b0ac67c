import { Service } from '@core/services/service';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { Store } from '@data/store/store';
import { addPlanToLineup } from './add-plan-to-lineup';
import { CreateLineup } from './create-lineup';
import { offeredLineups } from './offered-lineups';

export class LineupOfPlan extends Service {
  /** The id of the lineup that a plan is on. A plan on none joins one that it fits. Queued, so that two new shifts make one lineup. */
  readonly findOrJoinTask = task(this, { policy: 'enqueue' }, function* (planId: string): Flow<string> {
    const plan = yield* this.use(Store).find('job-production-plan', planId, {
      include: 'lineup-job-production-plans',
      reload: true,
    });
    const current = plan.lineupJobProductionPlans[0]?.lineupId;
    if (current) return current;

    const [offered] = yield* offeredLineups(plan);
    const lineupId =
      offered?.id ?? (yield* this.use(CreateLineup).createLineupTask.perform(planId, plan.customerId));
    if (!lineupId) throw new Error('The plan could not be put on a lineup.');

    yield* addPlanToLineup(this, lineupId, planId);
    return lineupId;
  });
}
