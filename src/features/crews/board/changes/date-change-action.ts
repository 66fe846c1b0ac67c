import { ServerError } from '@core/errors/server-error';
import { tracked } from '@core/reactive/tracked';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { saveValues } from '@data/persistence/save-values';
import { trySave } from '@data/persistence/try-save';
import { Store } from '@data/store/store';
import type { CrewPlan } from '@features/crews/crew-plans/crew-plan-filters';
import { followMove } from '@features/plans/schedule-change/follow-move';
import { holderNameOf, loadLostPlaces, releasePlaces } from '@features/plans/schedule-change/lost-places';
import { offsetOnClock } from '@features/plans/schedule-change/offset-on-clock';
import { startBeforeMove } from '@features/plans/schedule-change/reopen-check-ins';
import { type Day, daysApart } from '@lib/dates/day';
import { formatDay } from '@lib/dates/format-in-zone';
import { SECONDS_PER_DAY } from '@lib/dates/instant';
import type { Maybe } from '@lib/values/presence';
import { deliveredQuantity } from '@records/plans/delivered-quantity';
import { isMovable } from '../drops/board-drops';
import { ChangeAction } from './change-action';

/** Moves a plan by whole days. It first names those who are booked on the new day, and the loads that came on the old one. */
export class DateChangeAction extends ChangeAction {
  @tracked accessor nullifiedResourceCrewRequirements: readonly RecordOf<'crew-requirement'>[] = [];
  /** As they were when the user was first asked, so that each further load does not ask again. */
  @tracked private accessor deliveredTons: number | null = null;
  /** Where the user knows the plan to stand. */
  private shownOn: Maybe<Day>;

  constructor(
    private readonly plan: CrewPlan,
    readonly newStartOn: Day,
    /** Whose holder changes at the same time, and so cannot lose the place. */
    private readonly changingRequirementId: string | undefined,
  ) {
    super();
    this.shownOn = plan.startOn;
  }

  get actionHeading(): string {
    return `Move To ${formatDay(this.newStartOn, 'MM/DD/YYYY')}`;
  }

  get objections(): string[] {
    const displaced = this.nullifiedResourceCrewRequirements.map(
      (place) => `${holderNameOf(place)} is booked or away on that day`,
    );

    return this.deliveredTons
      ? [`${deliveredQuantity(this.deliveredTons)} have been delivered`, ...displaced]
      : displaced;
  }

  get isDoubleBooking(): boolean {
    return this.nullifiedResourceCrewRequirements.length > 0;
  }

  /** From where the plan stands now, which is not always where it stood when it was dragged. */
  private get offsetSeconds(): number {
    return SECONDS_PER_DAY * daysApart(this.plan.startOn ?? this.newStartOn, this.newStartOn);
  }

  protected *check(): Flow<boolean> {
    yield* this.readPlan();
    const lost = yield* loadLostPlaces(yield* this.schedule(true));
    this.nullifiedResourceCrewRequirements = lost.filter(({ id }) => id !== this.changingRequirementId);
    this.deliveredTons ||= this.plan.tons ?? null;

    return this.objections.length === 0;
  }

  /** Those who would lose their place keep it, although they are booked twice. */
  protected *carryOut(): Flow {
    yield* this.readPlan();

    for (const requirement of this.nullifiedResourceCrewRequirements)
      yield* trySave(requirement, { isValidatingOverlapping: false }, { failureType: 'warning' });

    if (this.offsetSeconds === 0) return;

    const former = startBeforeMove(this.plan);
    try {
      yield* this.schedule(false);
    } catch (failure) {
      yield* releasePlaces(this.nullifiedResourceCrewRequirements);
      throw failure;
    }
    yield* followMove(this.plan, former, this.newStartOn);
  }

  /** A colleague's move of the same plan is told once. Whoever tries again then means this one. */
  private *readPlan(): Flow {
    const { plan, shownOn, newStartOn } = this;
    yield* plan.reload();

    const { startOn, status } = plan;
    this.shownOn = startOn;
    if (!isMovable(plan)) throw new ServerError([{ detail: `The plan is now ${status ?? 'closed'}.` }]);
    if (startOn !== shownOn && startOn !== newStartOn)
      throw new ServerError([
        { detail: `Somebody else has moved the plan to ${formatDay(startOn, 'ddd, MMM D')} meanwhile.` },
      ]);
  }

  private *schedule(skipPersistence: boolean): Flow<RecordOf<'job-production-plan-schedule-change'>> {
    const { plan, offsetSeconds } = this;

    return yield* saveValues(
      plan.use(Store).create('job-production-plan-schedule-change'),
      {
        jobProductionPlanId: plan.id,
        timeKind: 'both',
        offsetSeconds: yield* offsetOnClock(plan, { timeKind: 'both', offsetSeconds }),
        skipPersistence,
      },
      skipPersistence ? {} : { include: 'work,work.job-production-plan' },
    );
  }
}
