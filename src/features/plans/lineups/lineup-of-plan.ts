import { Service } from '@core/services/service';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { Store } from '@data/store/store';
import { addPlanToLineup } from './add-plan-to-lineup';
import { CreateLineup } from './create-lineup';
import { offeredLineups, type PlacedPlan } from './offered-lineups';
import { withoutTwin } from './without-twin';

export class LineupOfPlan extends Service {
  /** The id of the lineup that a plan is on. A plan on none joins one that it fits. Queued, so that two new shifts make one lineup. */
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

  /** The id of a lineup that a plan fits, or null if a new one was refused, which the user has been shown. */
  *findOrCreate(plan: PlacedPlan): Flow<string | null> {
    const [offered] = yield* offeredLineups(plan);
    if (offered) return offered.id;

    const id = yield* this.use(CreateLineup).createLineupTask.perform(plan.id, plan.customerId);
    const made = id && this.use(Store).peek('lineup', id);
    return made ? (yield* withoutTwin(made, () => offeredLineups(plan))).id : null;
  }
}
