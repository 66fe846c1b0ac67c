import { type ErrorObject, errorObjectsOf } from '@core/errors/server-error';
import { tracked } from '@core/reactive/tracked';
import type { Flow } from '@core/tasks/run';
import { spawn } from '@core/tasks/spawn';
import { task } from '@core/tasks/task';
import { allSettled } from '@core/tasks/waits';
import { BoardPart } from '@core/views/board-part';
import type { CrewPlan } from '@features/crews/crew-plans/crew-plan-filters';
import type { CrewBoard } from '../board';

interface Refusal {
  plan: CrewPlan;
  errors: readonly ErrorObject[];
}

/** Changes many plans side by side. A refused one is kept with its reason, and the others stay changed. */
export class BulkRun extends BoardPart<CrewBoard> {
  @tracked accessor refusals: readonly Refusal[] = [];

  /** Answers whether all went well. */
  readonly runTask = task(
    this,
    { policy: 'drop' },
    function* (plans: readonly CrewPlan[], change: (plan: CrewPlan) => Flow<unknown>): Flow<boolean> {
      this.refusals = [];

      const outcomes = yield* allSettled(plans.map((plan) => spawn(this, () => change(plan))));
      this.refusals = outcomes.flatMap((outcome, index): Refusal[] => {
        const plan = plans[index];
        return plan && outcome.state === 'failed' ? [{ plan, errors: errorObjectsOf(outcome.error) }] : [];
      });

      yield* this.board.plans.reloadPlans(plans.map(({ id }) => id));
      return this.refusals.length === 0;
    },
  );
}
