import { cached } from '@core/reactive/cached';
import { tracked } from '@core/reactive/tracked';
import type { Flow, Run } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { BoardPart } from '@core/views/board-part';
import { modelTask } from '@data/loading/model-task';
import { QueryAll } from '@data/loading/query-all';
import { rereadOthers } from '@data/loading/reread-others';
import { Store } from '@data/store/store';
import { PlanFilterDefaults } from '@features/plans/navigation/plan-filter-defaults';
import { belongsToOwner, ownerFilterOf } from '@features/plans/navigation/plan-owner';
import { type Day, daysBetween } from '@lib/dates/day';
import type { DayRange } from '@lib/dates/day-ranges';
import { toggled } from '@lib/lists/membership';
import { sortBy } from '@lib/lists/sort-by';
import { IdleDetector } from '@platform/idle/idle-detector';
import { OF_ANY_STATUS } from '@records/plans/status/plan-statuses';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import type { Board } from '../board';
import type { BoardPlan } from '../records/schedule';
import { BOARD_INCLUDES, BOARD_PLAN } from './board-query';

/** The plans of the visible days, the selected ones among them, and which panels are open. */
export class BoardPlans extends BoardPart<Board> {
  @tracked accessor isShowingFilters = true;
  @tracked accessor isShowingTemplates = !!this.board.screen.selectedTemplateIds;
  @tracked accessor isBulkChanging = false;
  @tracked private accessor selectedIds: readonly string[] = [];

  getPlansTask = modelTask(this, function* (): Flow<BoardPlan[]> {
    const returned = yield* this.use(QueryAll).perform(BOARD_PLAN, {
      filter: this.filter,
      include: BOARD_INCLUDES,
    });
    yield* rereadOthers({ shown: this.filteredPlans, returned }, (ids) => this.loadByIds(ids));

    return returned;
  });

  /** Sets the default filters once for each organization. Otherwise, the user could never clear them. */
  private readonly selectDefaultsTask = task(this, function* (): Flow {
    const { screen, owner } = this.board;
    const defaults = this.use(PlanFilterDefaults);
    const organization = JSON.stringify(owner);
    if (screen.organizationWithDefaults === organization) return;

    screen.selectedMaterialTypes ||= defaults.materialTypes.join(',');

    const unitIds = yield* defaults.businessUnitIds(this.use(NavHierarchy).branchId ?? '');
    if (!unitIds) return;

    screen.selectedBusinessUnits ||= unitIds.join(',');
    screen.organizationWithDefaults = organization;
  });

  override setUp(): void {
    this.selectDefaultsTask.start();
    // The board has no poll, and is open all day. A planner who does not see a colleague's new plan may add the job once more.
    this.watch(
      () => [JSON.stringify(this.filter), this.use(IdleDetector).returnCount],
      this.getPlansTask.reload,
    );
  }

  @cached get dateRange(): DayRange {
    return this.board.screen.dateRange;
  }

  @cached get days(): Day[] {
    return daysBetween(this.dateRange.startOn, this.dateRange.endOn);
  }

  /** The visible plans, earliest start first. */
  @cached get filteredPlans(): BoardPlan[] {
    const { planTest } = this.board.screen;
    const plans = this.use(Store)
      .peekAll(BOARD_PLAN)
      .filter(
        (plan) => !plan.isTemplate && this.isOnShownDay(plan) && belongsToOwner(plan, this.board.owner),
      );

    return sortBy(plans.filter(planTest), 'startTime', 'label');
  }

  /** The selected plans that are visible. Otherwise, the user could copy a plan that a filter hides. */
  @cached get selectedPlansForBulkChange(): BoardPlan[] {
    const ids = new Set(this.selectedIds);

    return this.filteredPlans.filter(({ id }) => ids.has(id));
  }

  isSelected({ id }: BoardPlan): boolean {
    return this.selectedIds.includes(id);
  }

  toggleSelected({ id }: BoardPlan): void {
    this.isBulkChanging = true;
    this.selectedIds = toggled(this.selectedIds, id);
  }

  deselect(ids: readonly string[]): void {
    this.selectedIds = this.selectedIds.filter((id) => !ids.includes(id));
  }

  readonly toggleTemplates = (): void => {
    this.isShowingTemplates = !this.isShowingTemplates;
  };

  readonly toggleBulkChanging = (): void => {
    this.isBulkChanging = !this.isBulkChanging;
    this.selectedIds = [];
  };

  /** Loads or refreshes the cards of these plans. */
  loadByIds(ids: readonly string[]): Run<BoardPlan[]> {
    return this.use(QueryAll).byIds(BOARD_PLAN, ids, { filter: OF_ANY_STATUS, include: BOARD_INCLUDES });
  }

  private isOnShownDay({ startOn }: BoardPlan): boolean {
    return !!startOn && startOn >= this.dateRange.startOn && startOn <= this.dateRange.endOn;
  }

  private get filter(): Record<string, unknown> {
    return {
      'start-on-min': this.dateRange.startOn,
      'start-on-max': this.dateRange.endOn,
      'is-template': false,
      ...OF_ANY_STATUS,
      ...ownerFilterOf(this.board.owner),
      ...this.board.screen.filter,
    };
  }
}
