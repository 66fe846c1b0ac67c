import { type ErrorObject, errorObjectsOf } from '@core/errors/server-error';
import { tracked } from '@core/reactive/tracked';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { ViewState } from '@core/views/view-state';
import { tellIfLeft } from '@data/persistence/tell-if-left';
import { toTheEnd } from '@data/persistence/to-the-end';
import { trySave } from '@data/persistence/try-save';
import { Store } from '@data/store/store';
import { CREW_PLAN, type CrewPlan } from '@features/crews/crew-plans/crew-plan-filters';
import type { Day } from '@lib/dates/day';
import { formatDay } from '@lib/dates/format-in-zone';
import { compact } from '@lib/values/presence';
import { followUp } from '@ui/forms/follow-up';
import type { CrewBoard } from '../board';
import { jobSiteStart } from '../bulk/plan-times';
import { copyPlan } from '../changes/duplication-action';

interface DayErrors {
  day: Day;
  errors: readonly ErrorObject[];
}

/** Copies one plan to several days. If one day is refused, the others are copied all the same. */
export class DayCopies extends ViewState<{ board: CrewBoard; plan: CrewPlan }> {
  @tracked accessor multiDayDuplicationErrors: readonly DayErrors[] = [];

  /** Returns the days that were refused. The others have their copies. */
  readonly duplicateMultipleDaysTask = task(
    this,
    { policy: 'drop' },
    function* (days: readonly Day[], skipsOverlapping: boolean, startTime: string | null): Flow<Day[]> {
      return yield* toTheEnd(this, () => this.copyToDays(days, skipsOverlapping, startTime));
    },
  );

  private *copyToDays(
    days: readonly Day[],
    skipsOverlapping: boolean,
    startTime: string | null,
  ): Flow<Day[]> {
    const { plan } = this.props;
    const copyIds: string[] = [];
    const failures: DayErrors[] = [];
    this.multiDayDuplicationErrors = [];

    for (const day of days) {
      try {
        copyIds.push(yield* copyPlan(plan, day, skipsOverlapping));
      } catch (failure) {
        failures.push({ day, errors: errorObjectsOf(failure) });
      }
    }
    this.multiDayDuplicationErrors = failures;
    for (const { day, errors } of failures)
      tellIfLeft(this, `${plan.label}: Clone to ${formatDay(day)}`, errors);

    yield* followUp(this, () => this.showCopies(copyIds, startTime));
    return failures.map(({ day }) => day);
  }

  private *showCopies(ids: readonly string[], startTime: string | null): Flow {
    if (ids.length === 0) return;

    yield* this.props.board.plans.reloadPlans(ids);
    if (!startTime) return;

    const copies = compact(ids.map((id) => this.use(Store).peek(CREW_PLAN, id)));
    for (const copy of copies) yield* trySave(copy, jobSiteStart(copy, startTime));
  }
}
