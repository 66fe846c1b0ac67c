import { tracked } from '@core/reactive/tracked';
import type { RecordOf } from '@core/store/record-types';
import { computedTask } from '@core/tasks/computed-task';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { all } from '@core/tasks/waits';
import { ViewState } from '@core/views/view-state';
import { QueryAll } from '@data/loading/query-all';
import { rereadOthers } from '@data/loading/reread-others';
import type { BaseModel } from '@data/records/base-model';
import type { IncludeTree } from '@data/records/includes';
import { Store } from '@data/store/store';
import { rebuildActuals } from '@features/projects/actuals/rebuild-actuals';
import { ProjectFigures } from '@features/projects/figures/project-figures';
import { sumBy } from '@lib/numbers/statistics';
import type { Estimates } from './estimates';

export type PlanRevenueItem = RecordOf<'job-production-plan-project-phase-revenue-item'>;

const ITEM_INCLUDES: IncludeTree = [
  'job-production-plan',
  {
    'project-phase-revenue-item': [
      'project-phase',
      'quantity-estimates',
      {
        'project-phase-cost-items': [
          'project-phase-revenue-item',
          { 'project-cost-classification': ['parent'] },
          { 'project-resource-classification': ['parent'] },
          'cost-code',
          'unit-of-measure',
        ],
      },
      { 'project-revenue-item': ['unit-of-measure'] },
    ],
  },
  'project-phase-cost-item-actuals',
];

export class PlanFinancialsState extends ViewState<{ plan: RecordOf<'job-production-plan'> }> {
  @tracked accessor isUsingForecast = false;
  /** How often the actuals were rebuilt. A form that was opened before the latest rebuild has old actuals. */
  @tracked accessor rebuilds = 0;

  private readonly store = this.use(Store);

  readonly items = computedTask(
    this,
    () => this.props.plan.id,
    function* (id): Flow<readonly PlanRevenueItem[]> {
      const queryAll = this.use(QueryAll);
      const filter = { job_production_plan: id };

      const { items, revenues, costs } = yield* all({
        plans: queryAll.perform('job-production-plan', {
          filter: { id },
          include:
            'project,project.broker,project.bid-estimate-set,project.actual-estimate-set,project.possible-estimate-set',
        }),
        costs: queryAll.perform('project-phase-cost-item-actual', {
          filter,
          include: 'cost-code-allocation',
        }),
        revenues: queryAll.perform('project-phase-revenue-item-actual', {
          filter,
          include: 'created-by',
          meta: { 'project-phase-revenue-item-actuals': 'quantity-indirect' },
        }),
        items: queryAll.perform('job-production-plan-project-phase-revenue-item', {
          filter,
          include: ITEM_INCLUDES,
          only: ({ jobProductionPlanId }) => jobProductionPlanId === id,
        }),
      });

      if (items.length > 0) {
        const ids = items.map((item) => item.projectPhaseRevenueItemId).join(',');
        const onAllDays = yield* queryAll.perform('project-phase-revenue-item-actual', {
          filter: { project_phase_revenue_item: ids },
        });
        yield* this.rereadActuals(items, [...revenues, ...onAllDays, ...costs]);
      }

      return items;
    },
  );

  /** Other pages load actuals, too, and this reads them from the store. A colleague may have deleted some of them since. */
  private *rereadActuals(items: readonly PlanRevenueItem[], returned: readonly BaseModel[]): Flow {
    const queryAll = this.use(QueryAll);
    const revenues = items.flatMap((item) => this.revenueActualsOnAllDays(item));
    const costs = items.flatMap((item) => this.costActualsOf(item));

    yield* rereadOthers({ shown: revenues, returned }, (ids) =>
      queryAll.byIds('project-phase-revenue-item-actual', ids),
    );
    yield* rereadOthers({ shown: costs, returned }, (ids) =>
      queryAll.byIds('project-phase-cost-item-actual', ids),
    );
  }

  /** The estimate set with what the project is now expected to cost and earn. The server calls it "actual". */
  get forecastEstimateSet(): RecordOf<'project-estimate-set'> | undefined {
    return this.props.plan.project?.actualEstimateSet ?? undefined;
  }

  get estimates(): Estimates {
    const estimateSet = this.isUsingForecast
      ? this.forecastEstimateSet
      : this.props.plan.project?.bidEstimateSet;

    return estimateSet?.effectiveEstimates ?? [];
  }

  /** Returns how much of the item was produced so far, on all days. */
  quantityFromAllActuals(item: PlanRevenueItem): number {
    return sumBy(this.revenueActualsOnAllDays(item), 'quantity');
  }

  private revenueActualsOnAllDays(item: PlanRevenueItem): RecordOf<'project-phase-revenue-item-actual'>[] {
    return this.store
      .peekAll('project-phase-revenue-item-actual')
      .filter((actual) => actual.projectPhaseRevenueItemId === item.projectPhaseRevenueItemId);
  }

  revenueActualsOf(item: PlanRevenueItem): RecordOf<'project-phase-revenue-item-actual'>[] {
    return this.store
      .peekAll('project-phase-revenue-item-actual')
      .filter((actual) => actual.jobProductionPlanProjectPhaseRevenueItemId === item.id);
  }

  costActualsOf(item: PlanRevenueItem): RecordOf<'project-phase-cost-item-actual'>[] {
    const ids = new Set(this.revenueActualsOf(item).map(({ id }) => id));

    return this.store
      .peekAll('project-phase-cost-item-actual')
      .filter((actual) => ids.has(actual.projectPhaseRevenueItemActualId ?? ''));
  }

  /** Makes the server replace the actual costs. The old ones leave the store, and are loaded again even if the server refuses. */
  readonly rebuildTask = task(
    this,
    { policy: 'drop', captureErrors: { prefix: 'rebuild' } },
    function* (): Flow {
      for (const actual of this.store.peekAll('project-phase-cost-item-actual').slice())
        actual.unloadRecord();

      try {
        yield* rebuildActuals(this.items.value ?? []);
      } finally {
        this.use(ProjectFigures).actualsChanged();
        this.rebuilds += 1;
        if (!this.isDestroyed) this.items.retry();
      }
    },
  );
}
