import type { RecordOf } from '@core/store/record-types';
import { computedTask } from '@core/tasks/computed-task';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { all } from '@core/tasks/waits';
import { ViewState } from '@core/views/view-state';
import { QueryAll } from '@data/loading/query-all';
import { saveValues } from '@data/persistence/save-values';
import { Store } from '@data/store/store';
import type { Estimates } from './estimates';

export type PlanRevenueItem = RecordOf<'job-production-plan-project-phase-revenue-item'>;

const COST_ITEMS = 'project-phase-revenue-item.project-phase-cost-items';

const ITEM_INCLUDES = [
  'project-phase-revenue-item.project-phase',
  'project-phase-revenue-item',
  'project-phase-revenue-item.quantity-estimates',
  COST_ITEMS,
  `${COST_ITEMS}.project-phase-revenue-item`,
  `${COST_ITEMS}.project-cost-classification`,
  `${COST_ITEMS}.project-cost-classification.parent`,
  `${COST_ITEMS}.project-resource-classification`,
  `${COST_ITEMS}.project-resource-classification.parent`,
  `${COST_ITEMS}.cost-code`,
  `${COST_ITEMS}.unit-of-measure`,
  'project-phase-revenue-item.project-revenue-item',
  'project-phase-revenue-item.project-revenue-item.unit-of-measure',
  'project-phase-cost-item-actuals',
];

export class PlanFinancialsState extends ViewState<{ plan: RecordOf<'job-production-plan'> }> {
  private readonly store = this.use(Store);

  readonly items = computedTask(
    this,
    () => this.props.plan.id,
    function* (id): Flow<readonly PlanRevenueItem[]> {
      const queryAll = this.use(QueryAll);
      const filter = { job_production_plan: id };

      const { items } = yield* all({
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
          include: ITEM_INCLUDES.join(','),
        }),
      });

      return items;
    },
  );

  /** Those of the project's bid. */
  get estimates(): Estimates {
    return this.props.plan.project?.bidEstimateSet?.effectiveEstimates ?? [];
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

  /** The server replaces the cost actuals, so those held are dropped, and loaded again however it ends. */
  readonly rebuildTask = task(
    this,
    { policy: 'drop', captureErrors: true, prefix: 'rebuild' },
    function* (): Flow {
      for (const actual of this.store.peekAll('project-phase-cost-item-actual').slice())
        actual.unloadRecord();

      try {
        for (const item of this.items.value ?? []) yield* saveValues(item, { shouldUpdate: true });
      } finally {
        if (!this.isDestroyed) this.items.retry();
      }
    },
  );
}
