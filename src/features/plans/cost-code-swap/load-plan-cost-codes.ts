import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { QueryAll } from '@data/loading/query-all';
import type { Plan } from '@features/plans/frame/plan';

export function* loadPlanCostCodes(plan: Plan): Flow<readonly RecordOf<'job-production-plan-cost-code'>[]> {
  return yield* plan.use(QueryAll).perform('job-production-plan-cost-code', {
    filter: { 'job-production-plan': plan.id },
    include: 'cost-code',
  });
}
