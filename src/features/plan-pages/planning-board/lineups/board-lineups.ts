import { cached } from '@core/reactive/cached';
import { tracked } from '@core/reactive/tracked';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { sleep } from '@core/tasks/waits';
import { BoardPart } from '@core/views/board-part';
import { modelTask } from '@data/loading/model-task';
import { QueryAll } from '@data/loading/query-all';
import { tryDelete, trySave } from '@data/persistence/try-save';
import type { IncludeTree } from '@data/records/includes';
import { Store } from '@data/store/store';
import { bringShiftsAlong } from '@features/plans/lineups/bring-shifts-along';
import type { ListedLineup } from '@features/plans/lineups/records/lineup-list';
import { ownerFilterOf } from '@features/plans/navigation/plan-owner';
import { addDays, type Day, dayOf, endOfDay, startOfDay } from '@lib/dates/day';
import type { DayPart } from '@lib/dates/day-parts';
import { inZone } from '@lib/dates/instant';
import type { Zone } from '@lib/dates/zone';
import { groupToMap } from '@lib/lists/group-by';
import { sortBy } from '@lib/lists/sort-by';
import { uniq } from '@lib/lists/uniq';
import { countOf } from '@lib/text/pluralize';
import { compact, type Maybe } from '@lib/values/presence';
import { FlashMessages } from '@platform/flash/flash-messages';
import { IdleDetector } from '@platform/idle/idle-detector';
import { zoneOf } from '@records/zones/zone-of';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import type { Board } from '../board';
import type { BoardPlan } from '../records/schedule';

const LINEUP = 'job-production-plan.lineup-list.lineup';
const INCLUDES: IncludeTree = [
  { customer: ['broker'] },
  { 'lineup-job-production-plans': ['job-production-plan'] },
];

export const PAUSE_BEFORE_SAVE_MS = 1000;

export interface LineupValues {
  customerId: Maybe<string>;
  name: Maybe<string>;
  date: Day;
  timeLabel: DayPart;
}

/** The lineups on the board, and the plans' places on them. */
export class BoardLineups extends BoardPart<Board> {
  @tracked accessor isShowingAllLineups = true;
  @tracked private accessor lineups: readonly ListedLineup[] = [];

  loadAllLineupsTask = modelTask(this, function* (): Flow {
    const { startOn, endOn } = this.board.plans.dateRange;
    const before = this.lineups;
    const loaded = this.isShowingAllLineups ? yield* this.query(this.filterFor(startOn, endOn)) : [];

    this.lineups = uniq([...this.lineups.filter((lineup) => !before.includes(lineup)), ...loaded]);
  });

  loadDayTask = task(this, function* (day: Day): Flow {
    this.addToBoard(yield* this.query(this.filterFor(day, day)));
  });

  override setUp(): void {
    const { plans } = this.board;

    this.watch(
      () => [
        plans.dateRange.startOn,
        plans.dateRange.endOn,
        this.branchZone,
        this.isShowingAllLineups,
        this.use(IdleDetector).returnCount,
      ],
      this.loadAllLineupsTask.reload,
    );
  }

  get branchZone(): Zone {
    return this.use(NavHierarchy).branchTimeZoneId;
  }

  @cached get lineupsByDay(): ReadonlyMap<Maybe<Day>, readonly ListedLineup[]> {
    const { selectedCustomerId } = this.board.screen;
    const shown = this.lineups.filter(
      ({ customerId, isDestroyed }) =>
        !isDestroyed && (!selectedCustomerId || customerId === selectedCustomerId),
    );

    return groupToMap(sortBy(shown, 'startAtMin', 'name'), (lineup) => this.valuesOf(lineup).date);
  }

  /** Returns true if the plan starts after midnight and is on a lineup of the evening before. */
  isOfNightBefore({ id, startOn, isNightJob }: BoardPlan): boolean {
    const before = startOn && isNightJob ? this.lineupsByDay.get(addDays(startOn, -1)) : undefined;

    return !!before?.some((lineup) => lineup.lineupJobProductionPlanPlanIds.includes(id));
  }

  /** Returns true if the plan starts on the lineup's day, or within its hours. A night's lineup also takes work at 1 AM. */
  takes(lineup: ListedLineup, { startOn, startTime, startAt }: BoardPlan): boolean {
    const { startAtMin, startAtMax } = lineup;
    if (startOn === this.valuesOf(lineup).date) return true;
    if (!startTime || !startAt || !startAtMin || !startAtMax) return false;

    return startAtMin <= startAt && startAt <= startAtMax;
  }

  valuesOf(lineup: ListedLineup): LineupValues {
    const { customerId, name, startAtMin, timeLabel = 'day' } = lineup;

    return { customerId, name, date: dayOf(startAtMin ?? 0, zoneOf(lineup)), timeLabel };
  }

  /**
   * Returns the customer's name for a lineup on a branch's board. It is undefined until the board has loaded a plan of that
   * customer.
   */
  customerNameOf({ customerId }: ListedLineup): Maybe<string> {
    if (!customerId || this.board.owner.organizationModelName === 'customer') return null;

    return this.use(Store).peek('job-production-plan.schedule.customer', customerId)?.companyName;
  }

  build(values: LineupValues): RecordOf<'lineup'> {
    return this.use(Store).create('lineup', values);
  }

  /** Returns the id of the new lineup, or undefined if it was refused. */
  *createLineup(values: LineupValues): Flow<string | undefined> {
    yield* sleep(PAUSE_BEFORE_SAVE_MS);
    const lineup = this.build(values);

    const isSaved = yield* trySave(lineup);

    return isSaved ? lineup.id : undefined;
  }

  // This goes on after the user has left the board. Otherwise, a plan could leave one lineup without reaching the other.
  onDropLineupTask = task(
    { app: this.app },
    { policy: 'enqueue' },
    (target: ListedLineup, planIds: readonly string[]) => this.moveOnto(target, planIds),
  );

  /**
   * Puts the plans on this lineup, and takes them off the others of that day and of the days beside it, because night work may be
   * on a lineup of either day. Plans on a dispatched lineup stay there.
   */
  private *moveOnto(target: ListedLineup, planIds: readonly string[]): Flow {
    const { date } = this.valuesOf(target);
    const [before, after] = [addDays(date, -1), addDays(date, 1)];
    // A colleague may have put some of these plans on a lineup meanwhile, or have deleted this one.
    this.addToBoard(yield* this.query(this.filterFor(before, after)));
    if (target.isDestroyed) {
      this.use(FlashMessages).warning('The lineup is now deleted. Nothing was changed.');
      return;
    }

    const nearbyLineups = [before, date, after].flatMap((day) => this.lineupsByDay.get(day) ?? []);
    const dispatchedPlanIds = nearbyLineups.flatMap(
      (lineup) => lineup.nonDeletableLineupJobProductionPlanPlanIds,
    );
    const freeIds = uniq(planIds).filter((id) => !dispatchedPlanIds.includes(id));
    const dispatchedCount = uniq(planIds).length - freeIds.length;

    const placements = nearbyLineups
      .flatMap((lineup) => lineup.lineupJobProductionPlans)
      .filter((placement) => freeIds.includes(placement.jobProductionPlanId ?? ''));
    const formerPlaces = placements.map(({ lineupId, jobProductionPlanId }) => ({
      lineupId,
      jobProductionPlanId,
    }));
    const notRemovedIds: Maybe<string>[] = [];

    for (const placement of placements) {
      const { jobProductionPlanId } = placement;
      if (!(yield* tryDelete(placement))) notRemovedIds.push(jobProductionPlanId);
    }

    const removedIds = freeIds.filter((id) => !notRemovedIds.includes(id));
    yield* this.place(target.id, removedIds);
    bringShiftsAlong(this, target.id, removedIds);
    yield* this.loadByIds(nearbyLineups.map(({ id }) => id));

    if (dispatchedCount > 0)
      this.use(FlashMessages).info(`${countOf(dispatchedCount, 'plan')} cannot leave a dispatched lineup`);

    // Plans that the target has refused go back. Otherwise, their trucks would go out with a lineup that no longer shows them.
    const placedIds = nearbyLineups.flatMap((lineup) => lineup.lineupJobProductionPlanPlanIds);
    const lost = formerPlaces.filter(({ jobProductionPlanId: id }) => id && !placedIds.includes(id));
    yield* trySave(lost.map((place) => this.use(Store).create('lineup-job-production-plan', place)));
    yield* this.loadByIds(lost.map(({ lineupId }) => lineupId));
  }

  placementsFor(lineupId: string, planIds: readonly string[]): RecordOf<'lineup-job-production-plan'>[] {
    return planIds.map((jobProductionPlanId) =>
      this.use(Store).create('lineup-job-production-plan', { lineupId, jobProductionPlanId }),
    );
  }

  /** Returns true if all plans were placed. */
  *place(lineupId: string, planIds: readonly string[]): Flow<boolean> {
    const models = this.placementsFor(lineupId, planIds);

    return yield* trySave(models);
  }

  *loadByIds(ids: readonly Maybe<string>[]): Flow {
    const id = compact(ids).join(',');

    if (id) this.addToBoard(yield* this.query({ id }));
  }

  /** Returns the loaded lineups that have any of these plans. */
  lineupsWith(planIds: readonly string[]): readonly ListedLineup[] {
    return this.lineups.filter((lineup) =>
      lineup.lineupJobProductionPlanPlanIds.some((id) => planIds.includes(id)),
    );
  }

  *reloadLineupsWith(planIds: readonly string[]): Flow {
    yield* this.loadByIds(this.lineupsWith(planIds).map(({ id }) => id));
  }

  private addToBoard(loaded: readonly ListedLineup[]): void {
    this.lineups = uniq([...this.lineups, ...loaded]);
  }

  private query(filter: Record<string, unknown>) {
    return this.use(QueryAll).perform(LINEUP, { filter, include: INCLUDES });
  }

  private filterFor(firstDay: Day, lastDay: Day) {
    const zone = this.branchZone;

    return {
      'start-at-min-min': inZone(startOfDay(firstDay, zone), zone).toISO(),
      'start-at-min-max': inZone(endOfDay(lastDay, zone), zone).toISO(),
      ...ownerFilterOf(this.board.owner),
    };
  }
}
