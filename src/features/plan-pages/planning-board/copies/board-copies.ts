import type { Flow, Run } from '@core/tasks/run';
import { spawn } from '@core/tasks/spawn';
import { task } from '@core/tasks/task';
import { all, resolved } from '@core/tasks/waits';
import { BoardPart } from '@core/views/board-part';
import { trySave } from '@data/persistence/try-save';
import { Store } from '@data/store/store';
import { DuplicationDefaults } from '@features/plans/duplication/duplication-defaults';
import type { ListedLineup } from '@features/plans/lineups/records/lineup-list';
import { TEMPLATE_PLAN } from '@features/plans/templates/job-production-plan-templates-loader';
import { addDays, type Day } from '@lib/dates/day';
import { instantAt } from '@lib/dates/time-of-day';
import { groupToMap } from '@lib/lists/group-by';
import { splitCommaList } from '@lib/lists/membership';
import { countOf } from '@lib/text/pluralize';
import { compact, type Maybe } from '@lib/values/presence';
import { FlashMessages } from '@platform/flash/flash-messages';
import { lineupWindowAt } from '@records/lineups/lineup-window';
import { statusGroup } from '@records/plans/status/plan-statuses';
import { followUp } from '@ui/forms/follow-up';
import type { Board } from '../board';
import { BOARD_PLAN } from '../plans/board-query';
import type { BoardPlan } from '../records/schedule';

const NOT_COPIED_WITH_LINEUP = statusGroup('abandoned', 'scrapped');

/** Names the plans that a copied lineup lacks. If the user copied the whole lineup again, the others would be there twice. */
export const notCopied = (plans: readonly BoardPlan[]): string =>
  `Not copied: ${plans.map(({ label }) => label).join(', ')}.`;

/**
 * Copies plans, templates and whole lineups to other days. The tasks that fill a lineup go on after the user has left the
 * board. Otherwise, the lineup could miss some of its plans.
 */
export class BoardCopies extends BoardPart<Board> {
  /** Returns the new plan's id, unless the copy was refused. */
  private duplicatePlanToDate(day: Maybe<Day>, planId: string): Run<Maybe<string>> {
    if (!day) {
      this.flashMessages.warning('start on must be present');
      return resolved(null);
    }

    const duplication = this.use(DuplicationDefaults).newCopy(day, planId);

    return spawn(this.use(Store), function* () {
      const isSaved = yield* trySave(duplication, {}, { include: 'derived-job-production-plan' });

      return isSaved ? duplication.derivedJobProductionPlanId : null;
    });
  }

  duplicateMultiPlansToDayTask = task(this, (planIds: readonly string[], day: Day) =>
    this.copyToDay(planIds, day),
  );

  private *copyToDay(planIds: readonly string[], day: Day, isOntoNight = false): Flow<BoardPlan[]> {
    const notice = this.notify(`Duplicating ${countOf(planIds.length, 'plan')}`);
    const dayFor = (id: string) => (isOntoNight && this.isOfNightBefore(id, day) ? addDays(day, 1) : day);

    try {
      const results = yield* all(planIds.map((id) => this.duplicatePlanToDate(dayFor(id), id)));
      const copyIds = compact(results);
      const copies = yield* this.showCopies(copyIds);

      if (copyIds.length > 0) this.flashMessages.success(`Duplicated ${countOf(copyIds.length, 'plan')}`);
      // Refused plans stay selected, so that the user can try them again.
      this.board.plans.deselect(planIds.filter((_, index) => results[index]));

      return copies;
    } finally {
      notice.exitMessage();
    }
  }

  /** Copies a plan to several days. Returns the days that were refused. */
  duplicateMultiPlanTask = task(this, function* (planId: string, days: readonly Day[]): Flow<Day[]> {
    const results = yield* all(days.map((day) => this.duplicatePlanToDate(day, planId)));
    const copyIds = compact(results);
    yield* this.showCopies(copyIds);

    if (copyIds.length > 0) this.flashMessages.success(`Duplicated to ${countOf(copyIds.length, 'day')}`);
    return days.filter((_, index) => !results[index]);
  });

  /** Copies plans onto a lineup. If none is given, each customer's copies get a new one, apart for day and night work. */
  onDropDuplicateAndAddToLineupTask = task(
    { app: this.app },
    (lineup: ListedLineup | null, planIds: readonly string[], day: Day) =>
      this.copyOnto(lineup, planIds, day),
  );

  private *copyOnto(lineup: ListedLineup | null, planIds: readonly string[], day: Day): Flow {
    const { lineups } = this.board;
    const copies = yield* this.copyToDay(planIds, day, lineup?.timeLabel === 'night');

    const lineupKey = (copy: BoardPlan) => {
      const { date, timeLabel } = this.windowOf(copy, day);
      return `${copy.customerId ?? ''}/${date}/${timeLabel}`;
    };

    for (const group of groupToMap(copies, lineupKey).values()) {
      const lineupId = lineup?.id ?? (yield* this.createLineupFor(group[0], day));
      if (!lineupId) continue;

      yield* lineups.place(
        lineupId,
        group.map(({ id }) => id),
      );
      yield* lineups.loadByIds([lineupId]);
    }
  }

  duplicateLineupWithPlansTask = task({ app: this.app }, (source: ListedLineup, day: Day) =>
    this.copyLineup(source, day),
  );

  private *copyLineup(source: ListedLineup, day: Day): Flow {
    const { lineups } = this.board;
    const notice = this.notify('Duplicating Lineup With Plans');

    try {
      lineups.loadDayTask.start(day);

      const plans = yield* this.plansToCopyWith(source);
      const lineupId = yield* lineups.createLineup({ ...lineups.valuesOf(source), date: day });
      if (!lineupId) return;

      const { copyIds, refused } = yield* this.copyPlaced(plans, day);
      const arePlaced = yield* lineups.place(lineupId, copyIds);

      yield* followUp(this, () => lineups.loadByIds([lineupId]));
      yield* this.showCopies(copyIds);

      if (refused.length > 0) this.flashMessages.warning(notCopied(refused));
      else if (arePlaced) this.flashMessages.success('Done');
    } finally {
      notice.exitMessage();
    }
  }

  /**
   * Returns the plans to copy with a lineup: those that the user has selected. If the user is not selecting plans, it returns
   * all but the abandoned and scrapped ones.
   */
  *plansToCopyWith(lineup: ListedLineup): Flow<BoardPlan[]> {
    const { plans, lineups } = this.board;
    // The board may have been open for hours, and colleagues have put more plans on the lineup.
    yield* lineups.loadByIds([lineup.id]);
    const placed = yield* plans.loadByIds(lineup.lineupJobProductionPlanPlanIds);

    return placed.filter((plan) =>
      plans.isBulkChanging ? plans.isSelected(plan) : !NOT_COPIED_WITH_LINEUP.has(plan.status),
    );
  }

  /** Copies a lineup's plans. Returns the ids of the copies, and the plans that were refused. */
  *copyPlaced(
    plans: readonly BoardPlan[],
    day: Day,
  ): Flow<{ copyIds: readonly string[]; refused: readonly BoardPlan[] }> {
    const dayFor = (plan: BoardPlan) => (this.board.lineups.isOfNightBefore(plan) ? addDays(day, 1) : day);
    const results = yield* all(plans.map((plan) => this.duplicatePlanToDate(dayFor(plan), plan.id)));

    return { copyIds: compact(results), refused: plans.filter((_, index) => !results[index]) };
  }

  /**
   * Loads the cards of new copies. If this fails, the copies exist all the same. So it does not throw, because the user would
   * try again and copy everything twice.
   */
  private *showCopies(copyIds: readonly string[]): Flow<BoardPlan[]> {
    const { plans } = this.board;
    let copies: BoardPlan[] = [];

    yield* followUp(this, function* () {
      copies = yield* plans.loadByIds(copyIds);
    });

    return copies;
  }

  /** Returns true if the plan or template starts after midnight. On that day, it would belong to the night before. */
  private isOfNightBefore(id: string, day: Day): boolean {
    const store = this.use(Store);
    const { startTime } = store.peek(BOARD_PLAN, id) ?? store.peek(TEMPLATE_PLAN, id) ?? {};
    const { branchZone } = this.board.lineups;

    return !!startTime && lineupWindowAt(instantAt(day, startTime, branchZone), branchZone).date < day;
  }

  /** Returns the day, and whether the copy is day or night work, by the branch's clock. */
  private windowOf({ startTime, startAt }: BoardPlan, day: Day) {
    return startTime && startAt
      ? lineupWindowAt(startAt, this.board.lineups.branchZone)
      : { date: day, timeLabel: 'day' as const };
  }

  private createLineupFor(copy: BoardPlan, day: Day) {
    const { screen, lineups } = this.board;
    const materials = splitCommaList(screen.selectedMaterialTypes);

    return lineups.createLineup({
      customerId: copy.customerId,
      name: materials.length === 1 ? materials[0] : null,
      ...this.windowOf(copy, day),
    });
  }

  private notify(message: string) {
    return this.flashMessages.add({ message, type: 'active', sticky: true });
  }

  private get flashMessages(): FlashMessages {
    return this.use(FlashMessages);
  }
}
