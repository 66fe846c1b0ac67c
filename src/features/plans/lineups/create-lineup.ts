import { assign } from '@core/reactive/assign';
import { Service } from '@core/services/service';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { trySave } from '@data/persistence/try-save';
import { Store } from '@data/store/store';
import type { Maybe } from '@lib/values/presence';
import { lineupWindowAt } from '@records/lineups/lineup-window';
import { zoneOf } from '@records/zones/zone-of';
import { PLACED_PLAN_QUERY } from './add-plan-to-lineup';
import { bringShiftsAlong } from './bring-shifts-along';

export class CreateLineup extends Service {
  /**
   * Creates the lineup that a plan fits, and returns its id. If the server refuses, the user reads why, and this returns null.
   */
  createLineupTask = task(
    this,
    { policy: 'enqueue' },
    function* (planId: string, customerId: Maybe<string>, name?: string): Flow<string | null> {
      const plan = yield* this.use(Store).find('job-production-plan', planId);
      const lineup = this.use(Store).create('lineup', { customerId, name });

      const start = plan.startTime && plan.startAtComputed;

      assign(
        lineup,
        start ? lineupWindowAt(start, zoneOf(lineup)) : { date: plan.startOn, timeLabel: 'day' as const },
      );

      return (yield* trySave(lineup)) ? lineup.id : null;
    },
  );

  /** Returns whether the plan is now on the lineup. */
  addPlanTask = task(this, function* (lineupId: string, jobProductionPlanId: string): Flow<boolean> {
    const isPlaced = yield* trySave(
      this.use(Store).create('lineup-job-production-plan', { lineupId, jobProductionPlanId }),
      {},
      PLACED_PLAN_QUERY,
    );
    if (isPlaced) bringShiftsAlong(this, lineupId, [jobProductionPlanId]);

    return isPlaced;
  });
}
