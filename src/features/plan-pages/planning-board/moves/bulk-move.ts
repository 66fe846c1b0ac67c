import { ServerError } from '@core/errors/server-error';
import { cached } from '@core/reactive/cached';
import { tracked } from '@core/reactive/tracked';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { BoardPart } from '@core/views/board-part';
import { type CrewPlace, tellOfKeptPlaces } from '@features/plans/schedule-change/lost-places';
import type { Day } from '@lib/dates/day';
import type { DayRange } from '@lib/dates/day-ranges';
import { countOf } from '@lib/text/pluralize';
import type { Maybe } from '@lib/values/presence';
import { FlashMessages } from '@platform/flash/flash-messages';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { followUp } from '@ui/forms/follow-up';
import type { Board } from '../board';
import type { BoardPlan } from '../records/schedule';
import { isMovable, type PlanCheck } from './plan-moves';
import { isSkipDay, type MoveSettings, targetDays } from './target-days';

interface ProposedMove {
  plan: BoardPlan;
  startOn: Day;
}

/** Moves all visible plans by a number of days. While the panel is open, each card shows its new day. */
export class BulkMove extends BoardPart<Board> implements MoveSettings {
  @tracked accessor isMovingPlans = false;
  @tracked accessor isConfirmingMove = false;

  @tracked accessor movePlanByDays: number | null = 1;
  @tracked accessor isSkippingSaturdays = true;
  @tracked accessor isSkippingSundays = true;
  @tracked accessor furtherSkipDays: readonly Day[] = [];
  @tracked accessor isSkippingSource = false;
  @tracked accessor isSkippingCancelledPlans = true;
  @tracked accessor shouldCompactDays = false;
  /** The ticks that the user has changed, by plan id. Plans with delivered loads begin without a tick. */
  @tracked private accessor ticks: Readonly<Record<string, boolean>> = {};
  @tracked accessor excludedPlanJobNumbers: readonly string[] = [];
  /** By plan id, the day on which a plan was before this board moved it together with others. */
  @tracked private accessor formerDays: Readonly<Record<string, Maybe<Day>>> = {};

  @tracked accessor currentlyMovingPlan = 0;
  @tracked accessor totalPlansBeingMoved = 0;

  /** Only plans of these days move. After a rainy night, that is one day, and not all that the board shows. */
  @tracked accessor sourceDays: DayRange = { startOn: '', endOn: '' };

  override setUp(): void {
    this.watch(
      () => this.lastTargetDay,
      (day) => this.widenTo(day),
    );

    // If a plan or a day changes, the user must confirm again.
    this.watch(
      () => this.bulkMovePlans.map(({ plan, startOn }) => plan.id + startOn).join(),
      () => (this.isConfirmingMove = false),
    );
  }

  @cached get offeredPlans(): BoardPlan[] {
    if (!this.isMovingPlans) return [];

    const { sourceDays, isSkippingSource, isSkippingCancelledPlans } = this;

    return this.board.plans.filteredPlans.filter(({ status, startOn }) => {
      const isOffered = status === 'cancelled' ? !isSkippingCancelledPlans : isMovable({ status });
      const isInRange = !!startOn && startOn >= sourceDays.startOn && startOn <= sourceDays.endOn;

      return isOffered && isInRange && !(isSkippingSource && isSkipDay(startOn, this));
    });
  }

  /** The new day of each plan, whether or not it is ticked. Plans that would stay are left out. */
  @cached get proposedDays(): ReadonlyMap<BoardPlan, Day> {
    const targets = targetDays(
      this.offeredPlans.flatMap(({ startOn }) => startOn ?? []),
      this,
    );

    return new Map(
      this.offeredPlans.flatMap((plan): [BoardPlan, Day][] => {
        const target = targets.get(plan.startOn ?? '');
        return target && target !== plan.startOn ? [[plan, target]] : [];
      }),
    );
  }

  /** The moves to make. The plan that goes furthest is moved first, because the next one may need the same crew on its day. */
  @cached get bulkMovePlans(): ProposedMove[] {
    const direction = Math.sign(this.movePlanByDays ?? 0);

    return [...this.proposedDays]
      .filter(([plan]) => !this.isExcluded(plan))
      .map(([plan, startOn]) => ({ plan, startOn }))
      .toSorted((first, second) => direction * second.startOn.localeCompare(first.startOn));
  }

  /** The plans that will move although some of their loads have been delivered. */
  get hauledPlans(): BoardPlan[] {
    return this.bulkMovePlans.flatMap(({ plan }) => (plan.tons ? plan : []));
  }

  /** True if plans return to the day from which they were put off. Then the other plans of that day begin without a tick. */
  @cached private get isMovingBack(): boolean {
    return [...this.proposedDays].some(([{ id }, day]) => this.formerDays[id] === day);
  }

  isExcluded({ id, jobNumber, tons }: BoardPlan): boolean {
    const isTickedAtFirst = !tons && !(this.isMovingBack && !this.formerDays[id]);
    return !(this.ticks[id] ?? isTickedAtFirst) || this.excludedPlanJobNumbers.includes(jobNumber ?? '');
  }

  toggleExcluded(plan: BoardPlan): void {
    this.ticks = { ...this.ticks, [plan.id]: this.isExcluded(plan) };
  }

  readonly toggle = (): void => {
    if (this.isMovingPlans) {
      if (!this.confirmMoveTask.isRunning) this.close();
      return;
    }
    // The board may have been open for hours. A plan that a colleague has added since would stay on the rainy day.
    this.board.plans.getPlansTask.reload();
    const day = this.firstDay;
    this.sourceDays = { startOn: day, endOn: day };
    this.isMovingPlans = true;
  };

  readonly close = (): void => {
    this.isMovingPlans = this.isConfirmingMove = false;
    this.ticks = {};
  };

  // The board does not own this task. So all plans are moved, also if the user leaves the board.
  confirmMoveTask = task({ app: this.app }, { policy: 'drop' }, () => this.moveAll(this.bulkMovePlans));

  private *moveAll(moves: readonly ProposedMove[]): Flow {
    // This takes a while, and a colleague may move one of these plans meanwhile.
    const check = this.board.moves.checkOf(moves.map(({ plan }) => plan));
    const { movedCount, failed, kept } = yield* this.moveEach(moves, check);
    check.tell();

    if (failed.length > 0)
      this.use(FlashMessages).warning(
        `${failed.length} of ${countOf(moves.length, 'plan')} could not be moved: ${failed.map(({ label }) => label).join(', ')}`,
      );
    else if (movedCount > 0) this.use(FlashMessages).success('Move successful');
    tellOfKeptPlaces(this, kept);

    this.close();
    yield* followUp(this, () => this.board.moves.reloadMoved(moves.map(({ plan }) => plan.id)));
  }

  /** If one plan cannot be loaded, the others are moved all the same. */
  private *moveEach(moves: readonly ProposedMove[], check: PlanCheck) {
    const tally = { movedCount: 0, failed: Array<BoardPlan>(), kept: Array<CrewPlace>() };
    const formerDays = { ...this.formerDays };
    this.currentlyMovingPlan = 1;
    this.totalPlansBeingMoved = moves.length;

    try {
      for (const { plan, startOn } of moves) {
        try {
          const [fullPlan] = yield* check.read([plan.id]);
          const formerDay = fullPlan?.startOn;
          const kept = fullPlan && (yield* this.board.moves.changeSchedule(fullPlan, startOn));
          if (kept) {
            formerDays[plan.id] = formerDays[plan.id] === startOn ? null : formerDay;
            tally.movedCount++;
            tally.kept.push(...kept);
          } else if (fullPlan) tally.failed.push(plan);
        } catch (failure) {
          if (!(failure instanceof ServerError)) throw failure;
          tally.failed.push(plan);
        }
        this.currentlyMovingPlan = Math.min(this.currentlyMovingPlan + 1, moves.length);
      }
    } finally {
      this.totalPlansBeingMoved = 0;
      this.formerDays = formerDays;
    }
    return tally;
  }

  /** Today, or the first visible day if the board does not show today. */
  private get firstDay(): Day {
    const { days } = this.board.plans;
    const { today } = this.use(NavHierarchy);

    return days.includes(today) ? today : (days[0] ?? today);
  }

  private get lastTargetDay(): Day | undefined {
    return this.bulkMovePlans
      .map(({ startOn }) => startOn)
      .toSorted()
      .at(-1);
  }

  /** Shows more days, so that the user sees where the plans go. */
  private widenTo(day: Day | undefined): void {
    const { plans, screen } = this.board;
    const { startOn, endOn } = plans.dateRange;
    if (day && day > endOn) screen.setDateRange({ startOn, endOn: day });
  }
}
