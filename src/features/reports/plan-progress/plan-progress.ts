import { cached } from '@core/reactive/cached';
import { type ComputedTask, computedTask } from '@core/tasks/computed-task';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { ViewState } from '@core/views/view-state';
import { QueryAll } from '@data/loading/query-all';
import { PlanFilterDefaults } from '@features/plans/navigation/plan-filter-defaults';
import { chunk } from '@lib/lists/chunk';
import { groupToMap } from '@lib/lists/group-by';
import { uniq } from '@lib/lists/uniq';
import type { Maybe } from '@lib/values/presence';
import { defaultDensity } from '@records/plans/materials/default-density';
import { APPROVED_STATUSES } from '@records/plans/status/plan-statuses';
import { loadSummary } from '@records/summaries/load-summary';
import { nameIn, type SummaryRow } from '@records/summaries/summary-table';
import { filteredRows, materialsOf, tonsOf } from './progress';
import type { ScoredPlanStart, ScoreboardTicketOfPlan } from './records/plan-progress-scoreboard';
import type { PlanProgressScreen } from './screens/plan-progress.route';

const GROUPS = [
  'planner',
  'project_manager',
  'broker',
  'business_unit',
  'customer',
  'plan',
  'job_name',
  'job_number',
  'start_hour',
  'color_hex',
  'material_type_ultimate_parent_qualified_names',
];
const PLANS_PER_REQUEST = 10;

interface Props {
  screen: PlanProgressScreen;
  /** The filter for the organization in view: `{ customer: '7' }`. */
  organization: Readonly<Record<string, string>>;
  branchId: Maybe<string>;
  /** Only these plans. Without it, all plans of the day. */
  planIds?: readonly string[];
}

type Tickets = readonly ScoreboardTicketOfPlan[];

export interface ScoredRow {
  row: SummaryRow;
  planId: string;
}

/** Lists the approved and complete plans of a day, with the progress of each. */
export class PlanProgress extends ViewState<Props> {
  readonly day: ComputedTask<readonly ScoredRow[]> = computedTask(
    this,
    () => [this.props.screen.day, this.props.organization, this.props.planIds],
    () => this.fetchDay(),
  );

  /** The starts of the plans, by plan id. If they cannot be loaded, the progress still shows. */
  readonly starts = computedTask(
    this,
    () => (this.day.value ?? []).map(({ planId }) => planId),
    (ids) => this.fetchStarts(ids),
  );

  /** The densities of the plans that measure by volume, by plan id. */
  readonly densities = computedTask(
    this,
    () => this.shownIds,
    (ids) => this.fetchDensities(ids),
  );

  /**
   * Loads the tickets of all plans of the day, so that a change of the filters sends no request. If a plan's tons change, its
   * tickets are loaded again. The map has no entry for a plan that is still loading.
   */
  readonly tickets = computedTask(
    this,
    () => (this.day.value ?? []).map(({ planId, row }) => ({ planId, tons: tonsOf(row) })),
    (plans) => this.fetchTickets(plans),
  );

  /** The tickets of each plan, by plan id. `tons` are the plan's tons at the time of the request. */
  private readonly loadedTickets = new Map<string, { tons: number; tickets: Tickets }>();

  override setUp(): void {
    this.setBusinessUnitsTask.start();
  }

  @cached get shown(): readonly ScoredRow[] {
    const all = this.day.value ?? [];
    const kept = new Set(
      filteredRows(
        all.map(({ row }) => row),
        this.props.screen.narrowing,
      ),
    );

    return all.filter(({ row }) => kept.has(row));
  }

  @cached get shownIds(): string[] {
    return this.shown.map(({ planId }) => planId);
  }

  /** Returns the names that occur in the plans of the day. */
  namesOf(level: 'planner' | 'customer' | 'materials'): string[] {
    const names = (this.day.value ?? []).flatMap(({ row }) =>
      level === 'materials' ? materialsOf(row) : nameIn(row, level),
    );

    return uniq(names.filter(Boolean)).toSorted();
  }

  private *fetchDay(): Flow<readonly ScoredRow[]> {
    const { screen, organization, planIds } = this.props;
    const date = screen.day;
    const plan = planIds?.length ? { plan: planIds.join(',') } : undefined;
    const { rows } = yield* loadSummary(this, 'job-production-plan-summary', {
      startOn: date,
      endOn: date,
      filters: { date, status: APPROVED_STATUSES.text, ...plan, ...organization },
      groupBy: GROUPS,
    });

    return rows.map((row) => ({ row, planId: String(row.plan) }));
  }

  private *fetchStarts(ids: readonly string[]): Flow<ReadonlyMap<string, ScoredPlanStart>> {
    const plans = yield* this.use(QueryAll).byIds('plan-progress-scoreboard.job-production-plan', ids);

    return new Map(plans.map((plan) => [plan.id, plan]));
  }

  private *fetchDensities(ids: readonly string[]): Flow<ReadonlyMap<string, number>> {
    if (ids.length === 0) return new Map();

    const plans = yield* this.use(QueryAll).perform('job-production-plan', {
      filter: { id: ids.join(','), is_using_volumetric_measurements: true },
      include: 'job-production-plan-segments.material-type,job-production-plan-material-types.material-type',
      meta: { job_production_plan: '-default,default_lbs_per_cubic_ft' },
    });
    return new Map(plans.map((plan) => [plan.id, defaultDensity(plan)]));
  }

  private *fetchTickets(
    plans: readonly { planId: string; tons: number }[],
  ): Flow<ReadonlyMap<string, Tickets>> {
    const loaded = this.loadedTickets;
    const changed = plans.filter(({ planId, tons }) => loaded.get(planId)?.tons !== tons);

    for (const group of chunk(changed, PLANS_PER_REQUEST)) yield* this.fetchTicketsOf(group);

    return new Map(plans.map(({ planId }) => [planId, loaded.get(planId)?.tickets ?? []]));
  }

  /**
   * Keeps each response as soon as it arrives. So after a failure, or when the user picks another day, only the missing tickets
   * are requested.
   */
  private *fetchTicketsOf(plans: readonly { planId: string; tons: number }[]): Flow {
    const tickets = yield* this.use(QueryAll).perform(
      'job-production-plan.progress-scoreboard.material-transaction',
      {
        filter: { 'job-production-plan': plans.map(({ planId }) => planId).join(',') },
        include:
          'material-unit-of-measure-quantities,material-unit-of-measure-quantities.unit-of-measure,job-production-plan',
      },
    );
    const byPlan = groupToMap(
      tickets.filter((ticket) => ticket.isCounted),
      (ticket) => ticket.jobProductionPlanId,
    );
    for (const { planId, tons } of plans)
      this.loadedTickets.set(planId, { tons, tickets: byPlan.get(planId) ?? [] });
  }

  /** Selects the business units that the user last chose in the list of plans, unless the address has some. */
  private readonly setBusinessUnitsTask = task(this, function* (): Flow {
    const { branchId, screen } = this.props;
    if (!branchId || screen.businessUnits) return;

    const ids = yield* this.use(PlanFilterDefaults).businessUnitIds(branchId);
    if (ids?.length) screen.businessUnits = ids.join(',');
  });
}
