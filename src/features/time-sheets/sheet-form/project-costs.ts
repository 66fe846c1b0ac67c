import type { RecordOf } from '@core/store/record-types';
import type { Run } from '@core/tasks/run';
import { spawn } from '@core/tasks/spawn';
import { all } from '@core/tasks/waits';
import { orIfFailed, orIfRefused } from '@data/loading/or-if-refused';
import { QueryAll } from '@data/loading/query-all';

/**
 * Loads the project's cost items to which the plan's crew can charge hours, with the costs that the plan has booked to them. Hours can
 * be entered without them, so this also succeeds during an outage, and for users who may not see a project's costs.
 */
export function* loadProjectCosts(plan: RecordOf<'job-production-plan'>) {
  const queryAll = plan.use(QueryAll);
  const ifPossible = <Item>(load: Run<readonly Item[]>) =>
    spawn(plan, () => orIfFailed(orIfRefused<readonly Item[], readonly Item[]>(load, []), undefined));
  const item = 'project-phase-cost-item';
  const planned = 'project-phase-revenue-item.project-phase-cost-items';
  const [actuals, links] = yield* all([
    ifPossible(
      queryAll.perform('project-phase-cost-item-actual', {
        filter: { job_production_plan_id: plan.id },
        include: [
          'job-production-plan',
          item,
          `${item}.cost-code`,
          `${item}.unit-of-measure`,
          `${item}.project-cost-classification`,
          `${item}.project-cost-classification.parent`,
          'cost-code-allocation',
        ],
      }),
    ),
    ifPossible(
      queryAll.perform('job-production-plan-project-phase-revenue-item', {
        filter: { job_production_plan: plan.id },
        include: [`${planned}.cost-code`, `${planned}.project-cost-classification`],
      }),
    ),
  ]);

  return {
    actuals,
    costItems: links?.flatMap((link) => link.projectPhaseRevenueItem?.projectPhaseCostItems ?? []),
    lacksCostItems: !links,
  };
}
