import { Service } from '@core/services/service';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { trySave } from '@data/persistence/try-save';
import { Store } from '@data/store/store';
import { isBefore } from '@lib/dates/compare-dates';
import { addDays } from '@lib/dates/day';
import type { Maybe } from '@lib/values/presence';
import { planZone } from '@records/plans/plan-zone';
import { PLACED_PLAN_QUERY } from './add-plan-to-lineup';

export class CreateLineup extends Service {
  /** Creates the lineup into which a plan fits. Returns its id, or null after a refusal, which the user has been shown. */
  createLineupTask = task(
    this,
    { policy: 'enqueue' },
    function* (planId: string, customerId: Maybe<string>, name?: string): Flow<string | null> {
      const plan = yield* this.use(Store).find('job-production-plan', planId);
      const lineup = this.use(Store).create('lineup', { customerId, name });

      lineup.timeZoneId = planZone(plan);
      lineup.date = plan.startOn;
      lineup.timeLabel = plan.isNightJob ? 'night' : 'day';

      // Work that starts after midnight belongs to the night that began the evening before.
      if (plan.isNightJob && plan.startOn && isBefore(plan.startAtComputed, lineup.startAtMin))
        lineup.date = addDays(plan.startOn, -1);

      return (yield* trySave(lineup)) ? lineup.id : null;
    },
  );

  /** Returns whether the plan is now on the lineup. */
  addPlanTask = task(this, function* (lineupId: string, jobProductionPlanId: string): Flow<boolean> {
    return yield* trySave(
      this.use(Store).create('lineup-job-production-plan', { lineupId, jobProductionPlanId }),
      {},
      PLACED_PLAN_QUERY,
    );
  });
}
