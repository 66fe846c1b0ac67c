import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import type { BaseModel } from '@data/records/base-model';
import type { NamedPlan } from '@features/plans/machine-moves/open-machine-moves';
import { type Day, daysApart } from '@lib/dates/day';
import { SECONDS_PER_DAY } from '@lib/dates/instant';
import type { Maybe } from '@lib/values/presence';
import type { PlanStart } from '@records/plans/plan-start';
import { followMove } from './follow-move';
import { type CrewPlace, releasePlaces } from './lost-places';
import { moveUntimedPlan } from './move-untimed-plan';
import { startBeforeMove } from './reopen-check-ins';
import { saveScheduleChange } from './save-schedule-change';

type Plan = BaseModel & PlanStart & NamedPlan & { readonly explicitJobSiteStartTime: Maybe<string> };

/** Moves a plan to another day, with its trucks, its crew and its machines. All boards use it. */
export class DayMove {
  constructor(
    private readonly plan: Plan,
    private readonly day: Day,
  ) {}

  /**
   * Returns what the server would change. A plan without a start time has no schedule to try this with, so it returns undefined.
   */
  *tryOut(): Flow<RecordOf<'job-production-plan-schedule-change'> | undefined> {
    return this.hasSchedule ? yield* this.changeSchedule(true) : undefined;
  }

  /** Moves the plan. `kept` are the places of people who stay on the crew although they are booked or away on that day. */
  *carryOut(kept: readonly CrewPlace[]): Flow {
    const { plan, day } = this;
    if (!this.hasSchedule) return yield* moveUntimedPlan(plan, day);

    const former = startBeforeMove(plan);
    try {
      yield* this.changeSchedule(false);
    } catch (failure) {
      yield* releasePlaces(kept);
      throw failure;
    }

    yield* followMove(plan, former, day);
  }

  private get hasSchedule(): boolean {
    const { startOn, startTime, explicitJobSiteStartTime } = this.plan;

    return !!startOn && !!(startTime || explicitJobSiteStartTime);
  }

  private changeSchedule(skipPersistence: boolean) {
    const { plan, day } = this;
    const offsetSeconds = SECONDS_PER_DAY * daysApart(plan.startOn ?? day, day);

    return saveScheduleChange(
      plan,
      { timeKind: 'both', offsetSeconds, skipPersistence },
      skipPersistence ? {} : { include: 'work,work.job-production-plan' },
    );
  }
}
