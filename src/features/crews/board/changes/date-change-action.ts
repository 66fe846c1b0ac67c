import { refusal } from '@core/errors/server-error';
import { tracked } from '@core/reactive/tracked';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import type { CrewPlan } from '@features/crews/crew-plans/crew-plan-filters';
import { DayMove } from '@features/plans/schedule-change/day-move';
import { loadDoubleBookings } from '@features/plans/schedule-change/double-bookings';
import { holderNameOf, keepPlaces, loadLostPlaces } from '@features/plans/schedule-change/lost-places';
import type { Day } from '@lib/dates/day';
import { formatDay } from '@lib/dates/format-in-zone';
import type { Maybe } from '@lib/values/presence';
import { deliveredQuantity } from '@records/plans/delivered-quantity';
import { isMovable } from '../drops/board-drops';
import { ChangeAction } from './change-action';

/**
 * Moves a plan by whole days. Objections are people who are not free on the new day, and loads that were delivered on the old
 * one.
 */
export class DateChangeAction extends ChangeAction {
  @tracked accessor nullifiedResourceCrewRequirements: readonly RecordOf<'crew-requirement'>[] = [];
  /** The tons that were delivered when the user was first asked. Loads that arrive later do not ask again. */
  @tracked private accessor deliveredTons: number | null = null;
  /** The day on which the user last saw the plan. */
  private shownOn: Maybe<Day>;
  private readonly move: DayMove;

  constructor(
    private readonly plan: CrewPlan,
    readonly newStartOn: Day,
    /** The requirement that gets another person at the same time. It is no objection if its present person is booked. */
    private readonly changingRequirementId: string | undefined,
  ) {
    super();
    this.shownOn = plan.startOn;
    this.move = new DayMove(plan, newStartOn);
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

  protected *check(): Flow<boolean> {
    yield* this.readPlan();
    const dryRun = yield* this.move.tryOut();
    const lost = dryRun ? [...(yield* loadLostPlaces(dryRun)), ...(yield* loadDoubleBookings(dryRun))] : [];
    this.nullifiedResourceCrewRequirements = lost.filter(({ id }) => id !== this.changingRequirementId);
    this.deliveredTons ||= this.plan.tons ?? null;

    return this.objections.length === 0;
  }

  /** Moves the plan. People who are booked or away on the new day stay on the crew. */
  protected *carryOut(): Flow {
    yield* this.readPlan();

    // The other places accept double bookings already. If the move fails, they must still do so.
    const checked = this.nullifiedResourceCrewRequirements.filter(
      (place) => place.isValidatingOverlapping !== false,
    );
    const kept = yield* keepPlaces(checked);
    if (this.plan.startOn !== this.newStartOn) yield* this.move.carryOut(kept);
  }

  /** Reads the plan again. If a colleague has moved it, the first try fails and says so. The next try moves it all the same. */
  private *readPlan(): Flow {
    const { plan, shownOn, newStartOn } = this;
    yield* plan.reload();

    const { startOn, status } = plan;
    this.shownOn = startOn;
    if (!isMovable(plan)) throw refusal(`The plan is now ${status ?? 'closed'}.`);
    if (startOn !== shownOn && startOn !== newStartOn)
      throw refusal(`Somebody else has moved the plan to ${formatDay(startOn, 'ddd, MMM D')} meanwhile.`);
  }
}
