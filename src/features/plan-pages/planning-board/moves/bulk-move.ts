import { ServerError } from '@core/errors/server-error';
import { cached } from '@core/reactive/cached';
import { tracked } from '@core/reactive/tracked';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { all } from '@core/tasks/waits';
import { BoardPart } from '@core/views/board-part';
import { asShown, Recheck } from '@data/persistence/recheck';
import { Store } from '@data/store/store';
import { type CrewPlace, tellOfKeptPlaces } from '@features/plans/schedule-change/lost-places';
import type { Day } from '@lib/dates/day';
import type { DayRange } from '@lib/dates/day-ranges';
import { countOf } from '@lib/text/pluralize';
import { FlashMessages } from '@platform/flash/flash-messages';
import type { JobProductionPlan } from '@records/plans/job-production-plan';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { followUp } from '@ui/forms/follow-up';
import type { Board } from '../board';
import type { BoardPlan } from '../records/schedule';
import { isMovable } from './plan-moves';
import { isSkipDay, type MoveSettings, targetDays } from './target-days';

interface ProposedMove {
  plan: BoardPlan;
  startOn: Day;
}

type PlanCheck = Recheck<JobProductionPlan, Pick<BoardPlan, 'startOn' | 'status' | 'tons'>>;

/** Moves all the plans that show by a number of days. While it is open, each card shows where it would go. */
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
  /** The ticks that the user has changed. A plan that has been hauled begins without one. */
  @tracked private accessor ticks: Readonly<Record<string, boolean>> = {};
  @tracked accessor excludedPlanJobNumbers: readonly string[] = [];
  /** By plan id: where plans stood before they were moved together. */
  @tracked private accessor formerDays: ReadonlyMap<string, Day> = new Map();

  @tracked accessor currentlyMovingPlan = 0;
  @tracked accessor totalPlansBeingMoved = 0;

  /** Whose plans move. After a night of rain one day is put off, and not all that the board shows. */
  @tracked accessor sourceDays: DayRange = { startOn: '', endOn: '' };

  override setUp(): void {
    this.watch(
      () => this.lastTargetDay,
      (day) => this.widenTo(day),
    );

    // What is confirmed must be what was asked about.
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

  /** The day proposed for each plan that would leave its own, excluded or not. */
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

  /** The moves that will be made. The foremost plans go first, so that none lands on a crew that has yet to leave. */
  @cached get bulkMovePlans(): ProposedMove[] {
    const direction = Math.sign(this.movePlanByDays ?? 0);

    return [...this.proposedDays]
      .filter(([plan]) => !this.isExcluded(plan))
      .map(([plan, startOn]) => ({ plan, startOn }))
      .toSorted((first, second) => direction * second.startOn.localeCompare(first.startOn));
  }

  /** Of the plans that will move, those of which loads have been delivered. */
  get hauledPlans(): BoardPlan[] {
    return this.bulkMovePlans.flatMap(({ plan }) => (plan.tons ? plan : []));
  }

  /** Plans that were put off return, as it stays dry after all. The plans of the day that they leave begin without a tick. */
  @cached private get isWayBack(): boolean {
    return [...this.proposedDays].some(([{ id }, day]) => this.formerDays.get(id) === day);
  }

  isExcluded({ id, jobNumber, tons }: BoardPlan): boolean {
    const isMeant = !tons && !(this.isWayBack && !this.formerDays.has(id));
    return !(this.ticks[id] ?? isMeant) || this.excludedPlanJobNumbers.includes(jobNumber ?? '');
  }

  toggleExcluded(plan: BoardPlan): void {
    this.ticks = { ...this.ticks, [plan.id]: this.isExcluded(plan) };
  }

  readonly toggle = (): void => {
    if (this.isMovingPlans) {
      if (!this.confirmMoveTask.isRunning) this.close();
      return;
    }
    const day = this.firstDay;
    this.sourceDays = { startOn: day, endOn: day };
    this.isMovingPlans = true;
  };

  readonly close = (): void => {
    this.isMovingPlans = this.isConfirmingMove = false;
    this.ticks = {};
  };

  // Not owned by the board: although that is left, the rest must follow the plans that have moved.
  confirmMoveTask = task({ app: this.app }, { policy: 'drop' }, () => this.moveAll(this.bulkMovePlans));

  private *moveAll(moves: readonly ProposedMove[]): Flow {
    // A run takes its time, and a colleague may move a later plan by hand meanwhile.
    const shown = asShown(
      moves.map(({ plan }) => plan),
      ({ startOn, status, tons }) => ({ startOn, status, tons }),
    );
    const check: PlanCheck = new Recheck(this, shown, {
      noun: 'plan',
      load: (ids) => all(ids.map((id) => this.use(Store).find('job-production-plan', id, { reload: true }))),
      whyNot({ startOn, status, tons }, before) {
        if (startOn !== before.startOn) return 'on another day';
        if (tons && !before.tons) return 'being hauled';
        return status !== before.status && status;
      },
    });

    const { movedCount, failedCount, kept } = yield* this.moveEach(moves, check);
    check.tell();

    if (failedCount > 0)
      this.use(FlashMessages).warning(
        `${failedCount} of ${countOf(moves.length, 'plan')} could not be moved`,
      );
    else if (movedCount > 0) this.use(FlashMessages).success('Move successful');
    tellOfKeptPlaces(this, kept);

    this.close();
    yield* followUp(this, () => this.board.moves.reloadMoved(moves.map(({ plan }) => plan.id)));
  }

  /** A plan that cannot be read does not keep the others. */
  private *moveEach(moves: readonly ProposedMove[], check: PlanCheck) {
    const tally = { movedCount: 0, failedCount: 0, kept: Array<CrewPlace>() };
    this.currentlyMovingPlan = 1;
    this.totalPlansBeingMoved = moves.length;

    try {
      for (const { plan, startOn } of moves) {
        try {
          const [fullPlan] = yield* check.read([plan.id]);
          const formerDay = fullPlan?.startOn;
          const kept = fullPlan && (yield* this.board.moves.changeSchedule(fullPlan, startOn));
          if (kept) {
            if (formerDay) this.formerDays = new Map([...this.formerDays, [plan.id, formerDay]]);
            tally.movedCount++;
            tally.kept.push(...kept);
          } else if (fullPlan) tally.failedCount++;
        } catch (failure) {
          if (!(failure instanceof ServerError)) throw failure;
          tally.failedCount++;
        }
        this.currentlyMovingPlan = Math.min(this.currentlyMovingPlan + 1, moves.length);
      }
    } finally {
      this.totalPlansBeingMoved = 0;
    }
    return tally;
  }

  /** Today, where it shows. */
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

  /** So that the user sees where plans land. */
  private widenTo(day: Day | undefined): void {
    const { plans, screen } = this.board;
    const { startOn, endOn } = plans.dateRange;
    if (day && day > endOn) screen.setDateRange({ startOn, endOn: day });
  }
}
