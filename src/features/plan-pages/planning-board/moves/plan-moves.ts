import { ServerError } from '@core/errors/server-error';
import { cached } from '@core/reactive/cached';
import { tracked } from '@core/reactive/tracked';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { all } from '@core/tasks/waits';
import { BoardPart } from '@core/views/board-part';
import { asShown, Recheck } from '@data/persistence/recheck';
import { toTheEnd } from '@data/persistence/to-the-end';
import { Store } from '@data/store/store';
import { DayMove } from '@features/plans/schedule-change/day-move';
import { loadDoubleBookings } from '@features/plans/schedule-change/double-bookings';
import {
  type CrewPlace,
  keepLostPlaces,
  tellOfKeptPlaces,
} from '@features/plans/schedule-change/lost-places';
import { LEAVES_LINEUP } from '@features/plans/schedule-change/schedule-change-rules';
import type { Day } from '@lib/dates/day';
import { formatDay } from '@lib/dates/format-in-zone';
import { groupToMap } from '@lib/lists/group-by';
import { joinPresent } from '@lib/text/join';
import type { Maybe } from '@lib/values/presence';
import { Clock } from '@platform/clock/clock';
import { FlashMessages } from '@platform/flash/flash-messages';
import { HOW_TO_END_EARLY, workSoFar } from '@records/plans/delivered-quantity';
import type { JobProductionPlan } from '@records/plans/job-production-plan';
import { statusGroup } from '@records/plans/status/plan-statuses';
import { Confirm } from '@ui/overlays/confirm';
import type { Board } from '../board';
import type { BoardPlan } from '../records/schedule';

/** The board cannot move plans in these statuses. It can move an approved plan, but the user must confirm that. */
const unmovableStatuses = statusGroup('complete', 'cancelled', 'scrapped');

export function isMovable({ status }: { status: Maybe<string> }): boolean {
  return !unmovableStatuses.has(status);
}

export type PlanCheck = Recheck<JobProductionPlan, Pick<BoardPlan, 'startOn' | 'status' | 'tons'>>;

/** Moves single plans. A card shows on its new day at once, and returns if the server refuses. */
export class PlanMoves extends BoardPart<Board> {
  @tracked private accessor pendingDays: Readonly<Record<string, Day | undefined>> = {};

  @cached get plansByDay(): ReadonlyMap<Maybe<Day>, readonly BoardPlan[]> {
    return groupToMap(this.board.plans.filteredPlans, (plan) => this.pendingDays[plan.id] ?? plan.startOn);
  }

  isMoving({ id }: BoardPlan): boolean {
    return this.pendingDays[id] !== undefined;
  }

  movePlanTask = task(this, function* (card: BoardPlan, day: Day): Flow {
    if (this.isMoving(card) || !isMovable(card)) return;

    const check = this.checkOf([card]);
    const mustConfirm = card.startOn !== day && (card.status === 'approved' || !!card.tons);
    if (mustConfirm && !(yield* this.confirm(card, day))) return;

    // The card is on its new day already. So the plan must move, also if the user leaves the board.
    yield* toTheEnd(this, () => this.move(card, day, check));
  });

  afterChangeTask = task(this, function* ({ id }: { id: string }): Flow {
    yield* this.reloadMoved([id]);
  });

  /** Reloads the plans and their lineups. Otherwise a plan that has left its lineup would still be copied with it. */
  *reloadMoved(planIds: readonly string[]): Flow {
    const { plans, lineups } = this.board;

    yield* plans.loadByIds(planIds);
    yield* lineups.reloadLineupsWith(planIds);
  }

  /**
   * Call this when the user moves the cards, and `read` just before each plan moves. `read` leaves out plans that a colleague has
   * moved, approved or ended since, and those whose hauling has begun.
   */
  checkOf(cards: readonly BoardPlan[]): PlanCheck {
    const shown = asShown(cards, ({ startOn, status, tons }) => ({ startOn, status, tons }));

    return new Recheck(this, shown, {
      noun: 'plan',
      load: (ids) => all(ids.map((id) => this.use(Store).find('job-production-plan', id, { reload: true }))),
      whyNot({ startOn, status, tons }, before) {
        if (startOn !== before.startOn) return `on ${formatDay(startOn, 'MMM D')}`;
        if (tons && !before.tons) return 'being hauled';
        if (status === before.status) return false;
        return (status === 'approved' || status === 'abandoned' || !isMovable({ status })) && status;
      },
    });
  }

  /** Returns the places of people who are booked or away on that day. Returns undefined if the plan could not be moved. */
  *changeSchedule(plan: RecordOf<'job-production-plan'>, day: Day): Flow<readonly CrewPlace[] | undefined> {
    if (plan.startOn === day) return [];

    const move = new DayMove(plan, day);
    try {
      const dryRun = yield* move.tryOut();
      const bookedTwice = dryRun ? yield* loadDoubleBookings(dryRun) : [];
      const kept = dryRun ? yield* keepLostPlaces(dryRun) : [];
      yield* move.carryOut(kept);
      return [...kept, ...bookedTwice];
    } catch (failure) {
      if (!(failure instanceof ServerError)) throw failure;
      for (const { detail } of failure.errors) this.use(FlashMessages).error(detail);
      return undefined;
    }
  }

  private *move(card: BoardPlan, day: Day, check: PlanCheck): Flow {
    try {
      this.setPendingDay(card, day);
      const [plan] = yield* check.read([card.id]);
      check.tell();

      const kept = plan ? yield* this.changeSchedule(plan, day) : [];
      if (!kept) return;

      tellOfKeptPlaces(this, kept);
      yield* this.reloadMoved([card.id]);
    } finally {
      this.setPendingDay(card, undefined);
    }
  }

  private confirm(card: BoardPlan, day: Day) {
    const work = workSoFar(card, this.use(Clock).now());

    return this.use(Confirm).ask({
      title: card.tons ? 'Move a plan that has been hauled?' : 'Move an approved plan?',
      message: joinPresent(
        [
          `${card.label} moves to ${formatDay(day, 'dddd, MMM D')}, with ${work || 'its trucker shifts and its crew'}.`,
          work ? HOW_TO_END_EARLY : this.board.lineups.lineupsWith([card.id]).length > 0 && LEAVES_LINEUP,
        ],
        ' ',
      ),
      confirmLabel: 'Move Plan',
    });
  }

  private setPendingDay({ id }: BoardPlan, day: Day | undefined): void {
    this.pendingDays = { ...this.pendingDays, [id]: day };
  }
}
