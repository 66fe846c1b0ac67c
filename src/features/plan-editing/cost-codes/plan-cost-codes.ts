import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { destroyOrWarn } from '@data/persistence/destroy-or-warn';
import { ModelPersistence } from '@data/persistence/model-persistence';
import { Store } from '@data/store/store';
import type { Plan } from '@features/plan-editing/editor/plan-editor';
import { PlanParts } from '@features/plan-editing/editor/plan-parts';
import { FlashMessages } from '@platform/flash/flash-messages';

/** Lists a cost code on the plan unless it is there already. False, with a message, when that is refused. */
export function* linkCostCode(plan: Plan, costCodeId: string): Flow<boolean> {
  const links = yield* plan.use(PlanParts).costCodes(plan.id).load();
  if (links.some((link) => link.costCodeId === costCodeId)) return true;

  const link = plan
    .use(Store)
    .create('job-production-plan-cost-code', { jobProductionPlanId: plan.id, costCodeId });
  const { isSuccessful } = yield* plan
    .use(ModelPersistence)
    .saveValues({ models: link, query: { include: 'cost-code,job-production-plan' } });

  return isSuccessful;
}

export function* removeCostCode(plan: Plan, link: RecordOf<'job-production-plan-cost-code'>): Flow {
  const segments = yield* plan.use(PlanParts).segments(plan.id).load();

  if (segments.some((segment) => segment.costCodeId === link.costCodeId)) {
    plan.use(FlashMessages).warning('Cost code is used in a segment and cannot be removed');
  } else {
    yield* destroyOrWarn(link);
  }
}
