import { cached } from '@core/reactive/cached';
import { tracked } from '@core/reactive/tracked';
import type { Owner } from '@core/services/owner';
import type { Flow, Run } from '@core/tasks/run';
import { spawn } from '@core/tasks/spawn';
import { all } from '@core/tasks/waits';
import { QueryAll, type QueryAllQuery } from '@data/loading/query-all';
import { Store } from '@data/store/store';
import { belongsToOwner, ownerFilterOf } from '@features/plans/navigation/plan-owner';
import { JobProductionPlanSummaryService } from '@features/plans/summary/job-production-plan-summary';
import { SummaryPlan } from '@features/plans/summary/records/summary-plan';
import { SUMMARY_PLAN, SUMMARY_QUERY } from '@features/plans/summary/summary-query';
import type { Day } from '@lib/dates/day';
import { groupToMap } from '@lib/lists/group-by';
import { sortBy, sortByDescending } from '@lib/lists/sort-by';
import { uniq } from '@lib/lists/uniq';
import { PlanFilters } from './filters/plan-filters';
import type { PlanSelections } from './filters/plan-selections';
import { daysFilterOf, listedDaysOf, type PlanListScope } from './plan-list-scope';

/** So many rows are drawn at first. Each brings much along, and on a phone the others would hold them up. */
const SCREENFUL = 20;

type ServerFilter = Readonly<Record<string, string | undefined>>;

export interface PlanListDay {
  readonly startOn: Day;
  readonly jobProductionPlans: readonly SummaryPlan[];
}

/** The plans of some days or of a search. Its days are read live from the store, so rows show page by page. */
export class PlanList {
  readonly filters: PlanFilters;

  @tracked private accessor found: readonly SummaryPlan[] = [];
  private lastSearch = '';
  private optionsScope = '';

  constructor(
    private readonly owner: Owner,
    private readonly source: { readonly scope: PlanListScope },
    selections: PlanSelections,
  ) {
    this.filters = new PlanFilters(owner, selections, () => this.jobProductionPlans);
  }

  /** Before the user's selections. */
  @cached get jobProductionPlans(): SummaryPlan[] {
    const { scope } = this.source;
    const candidates = scope.search
      ? this.found
      : this.owner.use(Store).peekAll(SUMMARY_PLAN).filter(this.isBrought);

    return candidates.filter(
      (plan) => !plan.isTemplateOnly && listedDaysOf(plan, scope).length > 0 && belongsToOwner(plan, scope),
    );
  }

  /**
   * Other screens leave plans in the store without their materials, which would pass for none. The server leaves abandoned plans
   * out unless they are asked for by name, and so do the days when a colleague abandons one.
   */
  private readonly isBrought = (plan: SummaryPlan): boolean =>
    plan.hasReceived('jobProductionPlanMaterialTypes') &&
    (plan.status !== 'abandoned' || this.filters.selections.selected('statuses').includes(plan.status));

  /** Earliest day first, but a search begins with the most recent. Within a day the latest start leads. */
  @cached get plansByDate(): PlanListDay[] {
    const { scope } = this.source;
    const plans = sortByDescending(sortBy(this.filters.filteredJobProductionPlans, 'id'), 'startAt');
    const entries = plans.flatMap((plan) => listedDaysOf(plan, scope).map((day) => ({ day, plan })));

    const days = [...groupToMap(entries, ({ day }) => day)].map(([startOn, group]) => ({
      startOn,
      jobProductionPlans: group.map(({ plan }) => plan),
    }));

    return (scope.search ? sortByDescending : sortBy)(days, 'startOn');
  }

  /** The plans that start on the days on show. Last night's crew, whose plan is listed too, is not meant by "no work today". */
  get startingPlans(): SummaryPlan[] {
    const { search, startOn: firstDay } = this.source.scope;

    return this.filters.filteredJobProductionPlans.filter(
      ({ startOn }) => search || (startOn && startOn >= firstDay),
    );
  }

  /** Whether all plans that start on these days have come, in this visit or an earlier one. A search never knows. */
  get hasWholeDays(): boolean {
    const { planListQueriedFilterCache } = this.owner.use(JobProductionPlanSummaryService);

    return !this.source.scope.search && planListQueriedFilterCache.includes(JSON.stringify(this.daysFilter));
  }

  *loadPlans(): Flow {
    const { scope } = this.source;

    if (scope.search) yield* this.search({ ...this.daysFilter, ...scope.search });
    else yield* this.loadDays(scope);
  }

  *loadFilterOptions(): Flow {
    const { scope } = this.source;
    const scopeFilters = {
      ...ownerFilterOf(scope),
      ...daysFilterOf(scope, 'practically_start_on'),
      ...scope.search,
    };
    if (JSON.stringify(scopeFilters) === this.optionsScope) return;
    if (!(yield* this.filters.fetchOptions(scopeFilters))) return;

    this.optionsScope = JSON.stringify(scopeFilters);

    // A half-typed search matches little, and must not cost the user their selections.
    if (!scope.search) this.filters.unsetUnmatchedFilters();
  }

  /** For a load that must not count on what an earlier one learned. */
  forgetFilterOptions(): void {
    this.optionsScope = '';
  }

  private get serverFilter(): ServerFilter {
    return { ...ownerFilterOf(this.source.scope), ...this.filters.selections.serverFilter };
  }

  private get daysFilter(): ServerFilter {
    return { ...this.serverFilter, ...daysFilterOf(this.source.scope, 'start_on') };
  }

  private *loadDays(scope: PlanListScope): Flow {
    const { daysFilter, serverFilter } = this;
    const starting = yield* this.queryRows(daysFilter, { firstLimit: SCREENFUL });

    const summaries = this.owner.use(JobProductionPlanSummaryService);
    summaries.planListQueriedFilterCache = uniq([
      ...summaries.planListQueriedFilterCache,
      JSON.stringify(daysFilter),
    ]);

    yield* all([
      spawn(this.owner, () => this.queryFigures(daysFilter, starting)),
      spawn(this.owner, () =>
        this.query({
          ...serverFilter,
          practically_start_on: scope.startOn,
          start_on_max: scope.endOn === scope.startOn ? undefined : scope.endOn,
          not_id: idsOf(starting.filter((plan) => plan.activeOnDates.includes(scope.startOn))),
        }),
      ),
    ]);
  }

  private *search(filter: ServerFilter): Flow {
    const isRepeated = JSON.stringify(filter) === this.lastSearch;
    this.lastSearch = JSON.stringify(filter);
    if (!isRepeated) this.found = [];

    const show = (page: SummaryPlan[]) => (this.found = uniq([...this.found, ...page]));
    // Abandoned plans are wanted here as well.
    const filters = filter.status ? [filter] : [filter, { ...filter, status: 'abandoned' }];
    const matches = yield* all(filters.map((each) => spawn(this.owner, () => this.query(each, show))));
    this.found = uniq(matches.flat());
  }

  private *query(filter: ServerFilter, onPageLoad?: (plans: SummaryPlan[]) => void): Flow<SummaryPlan[]> {
    const plans = yield* this.queryRows(filter, { onPageLoad });
    yield* this.queryFigures(filter, plans);

    return plans;
  }

  private queryRows(
    filter: ServerFilter,
    options: Pick<QueryAllQuery<SummaryPlan>, 'onPageLoad' | 'firstLimit'>,
  ): Run<SummaryPlan[]> {
    // In the order of `plansByDate`, so that later pages come below the rows that are showing.
    const sort = `${this.source.scope.search ? '-' : ''}start-on,-start-time,id`;

    return this.owner.use(QueryAll).perform(SUMMARY_PLAN, { ...SUMMARY_QUERY, filter, sort, ...options });
  }

  /**
   * Loads the figures that the server is slow to work out. Call this only when the first load has ended. Otherwise this could
   * return plans that the list does not have yet, and each of their rows would load its own parts.
   */
  private *queryFigures(filter: ServerFilter, plans: readonly SummaryPlan[]): Flow {
    if (plans.length === 0) return;

    yield* this.owner.use(QueryAll).perform(SUMMARY_PLAN, {
      filter,
      meta: SummaryPlan.asyncMeta,
      expectedCount: plans.length,
      // All else has come already.
      fields: { 'job-production-plans': 'id' },
    });
  }
}

function idsOf(plans: readonly SummaryPlan[]): string | undefined {
  return plans.map(({ id }) => id).join(',') || undefined;
}
