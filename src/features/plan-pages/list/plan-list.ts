import { cached } from '@core/reactive/cached';
import { tracked } from '@core/reactive/tracked';
import type { Owner } from '@core/services/owner';
import type { Flow, Run } from '@core/tasks/run';
import { spawn } from '@core/tasks/spawn';
import { all } from '@core/tasks/waits';
import { QueryAll, type QueryAllQuery } from '@data/loading/query-all';
import { rereadOthers } from '@data/loading/reread-others';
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

/** Each plan brings many other records, so a longer response would take a phone too long. */
const FIRST_RESPONSE_LIMIT = 20;

type ServerFilter = Readonly<Record<string, string | undefined>>;

export interface PlanListDay {
  readonly startOn: Day;
  readonly jobProductionPlans: readonly SummaryPlan[];
}

/** The plans of some days, or of a search. The days are read from the store, so rows show as soon as each page has loaded. */
export class PlanList {
  readonly filters: PlanFilters;

  @tracked private accessor searchResults: readonly SummaryPlan[] = [];
  private lastSearch = '';
  private optionsScope = '';

  constructor(
    private readonly owner: Owner,
    private readonly source: { readonly scope: PlanListScope },
    selections: PlanSelections,
  ) {
    this.filters = new PlanFilters(owner, selections, () => this.jobProductionPlans);
  }

  /** The plans before the user's filters. */
  @cached get jobProductionPlans(): SummaryPlan[] {
    const { scope } = this.source;
    const candidates = scope.search
      ? this.searchResults
      : this.owner.use(Store).peekAll(SUMMARY_PLAN).filter(this.isLoadedForList);

    return candidates.filter(
      (plan) => !plan.isTemplateOnly && listedDaysOf(plan, scope).length > 0 && belongsToOwner(plan, scope),
    );
  }

  /**
   * Other screens load plans without their materials, which would look as if they had none. Abandoned plans are listed only if the
   * user has chosen that status, as the server does it.
   */
  private readonly isLoadedForList = (plan: SummaryPlan): boolean =>
    plan.hasReceived('jobProductionPlanMaterialTypes') &&
    (plan.status !== 'abandoned' || this.filters.selections.selected('statuses').includes(plan.status));

  /** Earliest day first, but in a search the latest. Within a day, the plan that starts last comes first. */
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

  /**
   * The plans that start on these days. The list also has last night's plans, but a message such as "no work today" is not for
   * their crews.
   */
  get startingPlans(): SummaryPlan[] {
    const { search, startOn: firstDay } = this.source.scope;

    return this.filters.filteredJobProductionPlans.filter(
      ({ startOn }) => search || (startOn && startOn >= firstDay),
    );
  }

  /** True if all plans that start on these days have been loaded, now or on an earlier visit. Always false in a search. */
  get hasWholeDays(): boolean {
    const { planListQueriedFilterCache } = this.owner.use(JobProductionPlanSummaryService);

    return !this.source.scope.search && planListQueriedFilterCache.includes(JSON.stringify(this.daysFilter));
  }

  *loadPlans(): Flow {
    const { scope } = this.source;

    if (scope.search) yield* this.search({ ...this.daysFilter, ...scope.search });
    else yield* this.loadDays(scope);
  }

  /** Returns whether selections were cleared because these days have no such plans. */
  *loadFilterOptions(): Flow<boolean> {
    const { scope } = this.source;
    const scopeFilters = {
      ...ownerFilterOf(scope),
      ...daysFilterOf(scope, 'practically_start_on'),
      ...scope.search,
    };
    if (JSON.stringify(scopeFilters) === this.optionsScope) return false;
    if (!(yield* this.filters.fetchOptions(scopeFilters))) return false;

    this.optionsScope = JSON.stringify(scopeFilters);

    // A half-typed search matches few plans, and would clear most of the user's filters.
    return !scope.search && this.filters.unsetUnmatchedFilters();
  }

  /** Call this if the next load must ask the server for the filters' options again. */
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
    const starting = yield* this.queryRows(daysFilter, { firstLimit: FIRST_RESPONSE_LIMIT });

    const summaries = this.owner.use(JobProductionPlanSummaryService);
    summaries.planListQueriedFilterCache = uniq([
      ...summaries.planListQueriedFilterCache,
      JSON.stringify(daysFilter),
    ]);

    const [, running] = yield* all([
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
    const { filteredJobProductionPlans: shown } = this.filters;
    yield* rereadOthers({ shown, returned: [...starting, ...running] }, (ids) =>
      this.owner.use(QueryAll).byIds(SUMMARY_PLAN, ids, SUMMARY_QUERY),
    );
  }

  private *search(filter: ServerFilter): Flow {
    const isRepeated = JSON.stringify(filter) === this.lastSearch;
    this.lastSearch = JSON.stringify(filter);
    if (!isRepeated) this.searchResults = [];

    const show = (page: SummaryPlan[]) => (this.searchResults = uniq([...this.searchResults, ...page]));
    // The server leaves out abandoned plans unless the filter names their status, but a search should find them.
    const filters = filter.status ? [filter] : [filter, { ...filter, status: 'abandoned' }];
    const matches = yield* all(filters.map((each) => spawn(this.owner, () => this.query(each, show))));
    this.searchResults = uniq(matches.flat());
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
    // The order of `plansByDate`, so that later pages appear below the visible rows.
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
      // The rest of each plan has been loaded already.
      fields: { 'job-production-plans': 'id' },
    });
  }
}

function idsOf(plans: readonly SummaryPlan[]): string | undefined {
  return plans.map(({ id }) => id).join(',') || undefined;
}
