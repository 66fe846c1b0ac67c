import { Service } from '@core/services/service';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { Store } from '@data/store/store';
import { addPlanToLineup } from './add-plan-to-lineup';
import { CreateLineup } from './create-lineup';
import { offeredLineups, type PlacedPlan } from './offered-lineups';

export class LineupOfPlan extends Service {
  /**
   * Returns the id of the plan's lineup. A plan without a lineup joins one that it fits. Calls are queued, so that two new
   * shifts do not create two lineups.
   */
  readonly findOrJoinTask = task(this, { policy: 'enqueue' }, function* (planId: string): Flow<string> {
    const plan = yield* this.use(Store).find('job-production-plan', planId, {
      include: 'lineup-job-production-plans',
      reload: true,
    });
    const current = plan.lineupJobProductionPlans[0]?.lineupId;
    if (current) return current;

    const lineupId = yield* this.findOrCreate(plan);
    if (!lineupId) throw new Error('The plan could not be put on a lineup.');

    yield* addPlanToLineup(this, lineupId, planId);
    return lineupId;
  });

  /**
   * Returns the id of a lineup that the plan fits, or of a new one. If the server refuses, the user reads why, and this returns
   * null.
   */
  *findOrCreate(plan: PlacedPlan): Flow<string | null> {
    const [offered] = yield* offeredLineups(plan);
    if (offered) return offered.id;

    return yield* this.use(CreateLineup).createLineupTask.perform(plan.id, plan.customerId);
  }
}
