/*
 * Holds the plans of the board's window and the selection among them. Loading puts records into
 * the store, and the lists shown are derived from the store rather than from the answer, so plans
 * loaded or changed elsewhere appear too. A change in the filter starts a new load. The selection
 * is kept as ids, apart from the records.
 */
import { cached } from '@core/reactive/cached';
import { tracked } from '@core/reactive/tracked';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { ViewState } from '@core/views/view-state';
import { modelTask } from '@data/loading/model-task';
import { QueryAll } from '@data/loading/query-all';
import { Store } from '@data/store/store';
import { DEFAULT_MATERIAL_TYPES } from '@features/plans/lineups/default-material-types';
import type { PlanOwner } from '@features/plans/templates/plan-owner';
import { type Day, daysBetween } from '@lib/dates/day';
import type { DayRange } from '@lib/dates/day-ranges';
import { chunk } from '@lib/lists/chunk';
import { toggled } from '@lib/lists/membership';
import { sortBy } from '@lib/lists/sort-by';
import { UiStorage } from '@platform/storage/ui-storage';
import { BusinessUnitOptions } from '@records/option-lists/business-unit-options';
import { statuses } from '@records/plans/status/plan-statuses';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import type { BoardPlan } from '../records/schedule';
import type { BoardScreen } from './board-filters';
import { belongsToOwner, BOARD_INCLUDES, BOARD_PLAN } from './board-query';

/** Keeps the address of a request within what servers accept. */
export const IDS_PER_QUERY = 100;

export interface BoardProps extends PlanOwner {
  screen: BoardScreen;
}

/** The plans of the board's window, and which of them are selected. */
export class BoardPlans extends ViewState<BoardProps> {
  @tracked accessor isBulkChanging = false;
  @tracked private accessor selectedIds: readonly string[] = [];

  getPlansTask = modelTask(this, function* () {
    // Taken before the request, because the answer changes the store and with it this list. A plan
    // that appears while the request runs is not in it and so cannot be dropped below.
    const shownBefore = this.filteredPlans;
    const answer = yield* this.use(QueryAll).perform(BOARD_PLAN, {
      filter: this.filter,
      include: BOARD_INCLUDES,
    });

    // What the server no longer lists for these days was moved or deleted elsewhere.
    const listed = new Set(answer);
    // With 1, 2 and 3 shown and 1, 3 and 4 answered, plan 2 is unloaded. The window is checked
    // again because a plan outside it by now is rightly absent from the answer.
    for (const plan of shownBefore) if (!listed.has(plan) && this.isInWindow(plan)) plan.unloadRecord();

    return answer;
  });

  /**
   * Applies the saved business units that exist in the current branch: with 4 and 9 saved and 4
   * and 7 in scope, the filter becomes '4'. The screen is checked after the load, so a choice made
   * meanwhile is kept.
   */
  setBusinessUnitFilterFromDefaultTask = task(this, function* (): Flow {
    const { screen } = this.props;
    const savedIds = (this.use(UiStorage).get<string[]>('defaultSelectedBusinessUnits') ?? []).map(String);
    if (savedIds.length === 0) return;

    const inScope = yield* this.use(BusinessUnitOptions).forBranch(this.use(NavHierarchy).branchId).load();
    screen.selectedBusinessUnits ||= savedIds
      .filter((id) => inScope.some((unit) => unit.id === id))
      .join(',');
  });

  reloadPlanTask = task(this, function* ({ id }: { id: string }): Flow {
    yield* this.loadByIds([id]);
  });

  /**
   * Saved materials are set before the watch begins, so the first filter it sees has them, and
   * they never replace a choice already on the screen.
   */
  override setUp(): void {
    const savedMaterials = this.use(UiStorage).get<string[]>(DEFAULT_MATERIAL_TYPES) ?? [];
    if (savedMaterials.length > 0) this.props.screen.selectedMaterialTypes ||= savedMaterials.join(',');

    // The filter getter builds a new object on each read; comparing its text reloads only when a
    // value differs.
    this.watch(() => JSON.stringify(this.filter), this.getPlansTask.reload);
    this.setBusinessUnitFilterFromDefaultTask.start();
  }

  @cached get dateRange(): DayRange {
    return this.props.screen.dateRange;
  }

  @cached get days(): Day[] {
    return daysBetween(this.dateRange.startOn, this.dateRange.endOn);
  }

  /** Earliest start first. */
  @cached get filteredPlans(): BoardPlan[] {
    const { planTest } = this.props.screen;
    const plans = this.use(Store)
      .peekAll(BOARD_PLAN)
      .filter((plan) => !plan.isTemplate && this.isInWindow(plan) && belongsToOwner(plan, this.props));

    // Plans with the same start time are ordered by label.
    return sortBy(plans.filter(planTest), 'startTime', 'label');
  }

  /** Only those that show: a filter must never hide what a copy would take. */
  @cached get selectedPlansForBulkChange(): BoardPlan[] {
    const ids = new Set(this.selectedIds);

    return this.filteredPlans.filter(({ id }) => ids.has(id));
  }

  isSelected({ id }: BoardPlan): boolean {
    return this.selectedIds.includes(id);
  }

  /**
   * Also turns selection mode on, so a plan can be selected from its card's menu before the
   * checkboxes show.
   */
  toggleSelected({ id }: BoardPlan): void {
    this.isBulkChanging = true;
    this.selectedIds = toggled(this.selectedIds, id);
  }

  deselect(ids: readonly string[]): void {
    this.selectedIds = this.selectedIds.filter((id) => !ids.includes(id));
  }

  /**
   * Clears the selection whether the mode goes on or off. It is an arrow function because buttons
   * receive it without its object.
   */
  readonly toggleBulkChanging = (): void => {
    this.isBulkChanging = !this.isBulkChanging;
    this.selectedIds = [];
  };

  /** Loads or refreshes the cards of these plans. */
  *loadByIds(ids: readonly string[]): Flow<BoardPlan[]> {
    const plans: BoardPlan[] = [];

    // Batches run one after another: 250 ids make requests of 100, 100 and 50.
    for (const batch of chunk(ids, IDS_PER_QUERY)) {
      const query = { filter: { id: batch.join(',') }, include: BOARD_INCLUDES };
      plans.push(...(yield* this.use(QueryAll).perform(BOARD_PLAN, query)));
    }
    return plans;
  }

  /**
   * Both end days belong to the window; a plan without a start day never does.
   */
  private isInWindow({ startOn }: BoardPlan): boolean {
    return !!startOn && startOn >= this.dateRange.startOn && startOn <= this.dateRange.endOn;
  }

  private get filter(): Record<string, unknown> {
    const { organizationModelName, organizationId, screen } = this.props;

    // The owner's kind is itself the key, with its id as the value. The screen's filter is spread
    // last, so it replaces a default of the same name.
    return {
      'start-on-min': this.dateRange.startOn,
      'start-on-max': this.dateRange.endOn,
      'is-template': false,
      status: statuses.join(','),
      [organizationModelName]: organizationId,
      ...screen.filter,
    };
  }
}
