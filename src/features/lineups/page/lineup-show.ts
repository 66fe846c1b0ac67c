import { cached } from '@core/reactive/cached';
import { isSameValue } from '@core/reactive/is-same-value';
import { tracked } from '@core/reactive/tracked';
import type { Loadable } from '@core/tasks/loadable';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { ViewState } from '@core/views/view-state';
import { modelTask } from '@data/loading/model-task';
import { QueryAll } from '@data/loading/query-all';
import { PageRefresh } from '@data/polling/page-refresh';
import { startPoll } from '@data/polling/poll';
import { Store } from '@data/store/store';
import { ReleaseStaging } from '@features/lineups/releases/release-staging';
import { earliest, latest } from '@lib/dates/compare-dates';
import { sortBy } from '@lib/lists/sort-by';
import { uniq } from '@lib/lists/uniq';
import { compact } from '@lib/values/presence';
import { LocalSettings } from '@platform/storage/local-settings';
import type { ViewLineup } from '@records/lineup-view/lineup';
import type { ViewPlan } from '@records/lineup-view/plan';
import {
  loadBalances,
  loadLineupsOfWindow,
  loadShiftsOfJobs,
  loadShiftsWaitingForDispatch,
  PLANS_QUERY,
} from '@records/lineup-view/queries';
import type { ViewLineupShift, ViewShift } from '@records/lineup-view/shift';
import { OF_ANY_STATUS } from '@records/plans/status/plan-statuses';
import { isDisplayed, matchesFilters, type PlanFilters, serverFilterOf } from './plan-filters';
import { countedShiftsOf } from './tallies';

export const LINEUP_SETTINGS = 'lineupSettings';

const FOLLOW_EVERY_MS = 60_000;
const MOST_SHIFTS_IN_FULL = 250;
/** Fills more than one screen. */
const FIRST_PLAN_COUNT = 20;
const LINEUP_INCLUDES = 'customer,lineup-job-production-plans,lineup-dispatches';

export interface TimeWindow {
  startAtMin: Date;
  startAtMax: Date;
}

export interface LineupShowProps {
  branchId: string;
  /** A customer's lineup, or a window. A window shows the lineups of the whole branch. */
  shown: { customerId: string; lineupId: string } | TimeWindow;
  filters: PlanFilters;
}

interface LoadedPlans {
  plans: readonly ViewPlan[];
  /** The plans that were on the lineups when this loaded, including those that the filters hide. */
  planIdsOnLineups: readonly string[];
  serverFilter: Record<string, string>;
}

/** Owns the data of the lineup page: its lineups, their plans, and the plans' shifts. */
export class LineupShow extends ViewState<LineupShowProps> {
  /** A large lineup opens with its shifts folded away, until the user says otherwise. */
  @tracked private accessor isLarge = false;

  /** The first plans of a large lineup. They show while the shifts of the other plans are loading. */
  @tracked private accessor firstPlans: readonly ViewPlan[] = [];

  /** The plan that the dispatcher is working on. It stays, with the open dialog, when its last shift is accepted. */
  @tracked private accessor planIdInUse: string | undefined;

  readonly settings = this.use(LocalSettings);

  readonly lineupsTask = modelTask(this, function* (): Flow<ViewLineup[]> {
    const { shown, branchId } = this.props;
    const include = LINEUP_INCLUDES;

    if ('lineupId' in shown)
      return [
        yield* this.use(Store).find('lineup-view-only.lineup', shown.lineupId, { include, reload: true }),
      ];

    return yield* loadLineupsOfWindow(this, branchId, shown, { include });
  });

  readonly loadLineupPlansTask = modelTask(this, function* (): Flow<LoadedPlans> {
    this.firstPlans = [];
    const lineups = yield* this.lineupsTask.wait();
    const planIdsOnLineups = planIdsOf(lineups);
    const serverFilter = serverFilterOf(this.props.filters);
    const plans = yield* this.loadPlans(planIdsOnLineups, serverFilter, (first) => (this.firstPlans = first));

    // A dispatch also takes shifts of plans that are filtered out or have left the lineup, so those are loaded too.
    yield* loadShiftsWaitingForDispatch(
      this,
      lineups.map(({ id }) => id),
    );

    // Set only by the first load, so that no plan folds while the user works in it.
    if (!this.loadLineupPlansTask.value)
      this.isLarge = plans.flatMap((plan) => plan.jobScheduleShifts).length > MOST_SHIFTS_IN_FULL;
    return { plans, planIdsOnLineups, serverFilter };
  });

  /** Loads one plan again with its shifts and its balance, after a change to any of them. */
  readonly reloadJobProductionPlanTask = task(this, { policy: 'enqueue' }, function* (planId: string): Flow {
    yield* this.loadPlans([planId]);
  });

  private readonly loadBalancesTask = task(this, function* (plans: readonly ViewPlan[]): Flow {
    yield* loadBalances(
      this,
      plans.map(({ id }) => id),
    );
  });

  override setUp(): void {
    this.watch(
      () => [this.props.branchId, this.props.shown],
      () => {
        this.lineupsTask.start();
        this.loadLineupPlansTask.start();
      },
    );
    this.watch(() => serverFilterOf(this.props.filters), this.reloadPlansIfLoaded);
    // Reloads the page each minute, because several people work on a lineup at once.
    startPoll(this, { every: FOLLOW_EVERY_MS }, () => {
      this.reload();
      return this.loadLineupPlansTask.wait();
    });
  }

  /** Loads everything again. The old data shows meanwhile. */
  readonly refresh = (): void => {
    this.reload();
    this.use(PageRefresh).trigger();
  };

  setInUse(planId: string, isInUse: boolean): void {
    if (isInUse) this.planIdInUse = planId;
    else if (this.planIdInUse === planId) this.planIdInUse = undefined;
  }

  get lineups(): readonly ViewLineup[] {
    return this.lineupsTask.value ?? [];
  }

  get customerId(): string | undefined {
    return 'customerId' in this.props.shown ? this.props.shown.customerId : undefined;
  }

  /**
   * The window, or the time span of the lineups. The other fields are those of the earliest lineup. Undefined until the lineups
   * are loaded.
   */
  @cached get referenceLineup() {
    const { lineups } = this;
    const own = 'startAtMin' in this.props.shown ? this.props.shown : undefined;
    const startAtMin = own?.startAtMin ?? earliest(lineups.map((lineup) => lineup.startAtMin));
    const startAtMax = own?.startAtMax ?? latest(lineups.map((lineup) => lineup.startAtMax));
    if (!this.lineupsTask.value || !startAtMin || !startAtMax) return undefined;

    const [first] = sortBy(lineups, (lineup) => lineup.startAtMin?.getTime());
    return {
      startAtMin,
      startAtMax,
      customer: first?.customer,
      time: first?.time,
      date: first?.date,
      timeZoneId: first?.timeZoneId,
    };
  }

  /** The plans of the last load that are still on one of the lineups. */
  @cached get allJobProductionPlans(): ViewPlan[] {
    const onLineups = new Set(planIdsOf(this.lineups));
    return (this.loadLineupPlansTask.value?.plans ?? []).filter((plan) => onLineups.has(plan.id));
  }

  @cached get jobProductionPlans(): ViewPlan[] {
    const plans = this.loadLineupPlansTask.value ? this.allJobProductionPlans : this.firstPlans;

    return inOrder(plans.filter((plan) => matchesFilters(plan, this.props.filters)));
  }

  @cached get filteredJobProductionPlans(): ViewPlan[] {
    const { filterByJob } = this.props.filters;
    const staging = this.use(ReleaseStaging);
    // Only accepted shifts take releases, so the dispatcher also needs the plans on which all shifts are accepted.
    const canTakeRelease = (plan: ViewPlan) => plan.liveShifts.some((shift) => staging.isMatch(shift));

    return this.jobProductionPlans.filter(
      (plan) =>
        plan.id === this.planIdInUse ||
        isDisplayed(plan, filterByJob, this.shouldShowAcceptedShifts || canTakeRelease(plan)),
    );
  }

  @cached get countedShifts(): ViewShift[] {
    return countedShiftsOf(this.allJobProductionPlans);
  }

  /** Undefined until all plans are loaded, because a dispatch takes the shifts of all of them. */
  @cached get shiftsWaitingForDispatch(): ViewLineupShift[] | undefined {
    if (!this.loadLineupPlansTask.value) return undefined;

    const lineupIds = new Set<unknown>(this.lineups.map(({ id }) => id));

    return this.use(Store)
      .peekAll('lineup-view-only.lineup-job-schedule-shift')
      .filter((shift) => lineupIds.has(shift.lineupId) && shift.isWaitingForDispatch);
  }

  /** Counts the plans on the lineups, including those that the filters hide. Leaves out plans that are just being added. */
  get planCount(): number {
    const onLineups = new Set(planIdsOf(this.lineups));
    return (this.loadLineupPlansTask.value?.planIdsOnLineups ?? []).filter((id) => onLineups.has(id)).length;
  }

  /**
   * The plans, as a view shows them. They count as loading after the user has changed a filter, and while the first plans join
   * the lineups.
   */
  get plansLoad(): Loadable<readonly ViewPlan[]> {
    const { value, isRunning, isLoading, errors, retry } = this.loadLineupPlansTask;
    const isFiltering = isRunning && !isSameValue(value?.serverFilter, serverFilterOf(this.props.filters));
    const isFilling = this.planCount === 0 && planIdsOf(this.lineups).length > 0;

    return value && (isFiltering || isFilling)
      ? { value: undefined, isLoading: true, errors: [], retry }
      : { value: value?.plans, isLoading, errors, retry };
  }

  get shouldShowAcceptedShifts(): boolean {
    return this.settings.isOn(LINEUP_SETTINGS, 'shouldShowAcceptedShifts');
  }

  get isShowingCompactLineup(): boolean {
    return this.settings.getSetting<boolean>(LINEUP_SETTINGS, 'isShowingCompactLineup') ?? this.isLarge;
  }

  private reload(): void {
    this.lineupsTask.reload();
    this.loadLineupPlansTask.reload();
  }

  private readonly reloadPlansIfLoaded = (): void => {
    if (this.lineupsTask.isLoaded) this.loadLineupPlansTask.reload();
  };

  private *loadPlans(
    ids: readonly string[],
    serverFilter: Record<string, string> = {},
    showFirst?: (plans: readonly ViewPlan[]) => void,
  ): Flow<ViewPlan[]> {
    if (ids.length === 0) return [];

    const plans = yield* this.use(QueryAll).perform('lineup-view-only.job-production-plan', {
      ...PLANS_QUERY,
      filter: { id: ids.join(','), ...OF_ANY_STATUS, ...serverFilter },
      onPageLoad: (page) => this.loadBalancesTask.start(page),
    });

    const first = inOrder(plans).slice(0, FIRST_PLAN_COUNT);
    for (const some of [first, plans.filter((plan) => !first.includes(plan))]) {
      yield* loadShiftsOfJobs(
        this,
        some.flatMap((plan) => plan.idsOf('jobs')),
      );
      showFirst?.(first);
    }

    return plans;
  }
}

function inOrder(plans: readonly ViewPlan[]): ViewPlan[] {
  return sortBy(
    plans,
    (plan) => (plan.customer?.companyName ? 0 : 1),
    (plan) => plan.customer?.companyName,
    (plan) => (plan.jobName ? 0 : 1),
    'jobName',
  );
}

export function planIdsOf(lineups: readonly ViewLineup[]): string[] {
  return uniq(
    compact(
      lineups.flatMap((lineup) => lineup.lineupJobProductionPlans.map((entry) => entry.jobProductionPlanId)),
    ),
  );
}
