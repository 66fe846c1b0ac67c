import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { saveValues } from '@data/persistence/save-values';
import { tryDelete } from '@data/persistence/try-save';
import { Store } from '@data/store/store';
import type { Plan } from '@features/plans/editor/plan-editor';
import { PlanParts } from '@features/plans/editor/plan-parts';
import type { Maybe } from '@lib/values/presence';
import { FlashMessages } from '@platform/flash/flash-messages';
import { importCostCode, type ImportedCostCode } from './imported-cost-codes';

/** The id of a cost code, or one that is still to be imported. */
export type CostCodeChoice = string | ImportedCostCode;

/**
 * Adds the chosen cost code to the plan, and imports it first if needed. Returns its id, or undefined if it was selected
 * already.
 */
export function* chooseCostCode(
  plan: Plan,
  choice: CostCodeChoice,
  selectedId: Maybe<string>,
): Flow<string | undefined> {
  const id = typeof choice === 'string' ? choice : (yield* importCostCode(plan, choice)).id;
  if (id === selectedId) return undefined;

  yield* linkCostCode(plan, id);
  return id;
}

/** Adds a cost code to the plan's list, unless it is there already. */
export function* linkCostCode(plan: Plan, costCodeId: string): Flow {
  const list = plan.use(PlanParts).costCodes(plan.id);
  const hasCode = (links: typeof list.value) => links?.some((link) => link.costCodeId === costCodeId);
  // A colleague may have added the cost code since the list was loaded.
  if (hasCode(yield* list.load()) || hasCode(yield* list.reload())) return;

  yield* saveValues(
    plan.use(Store).create('job-production-plan-cost-code'),
    { jobProductionPlanId: plan.id, costCodeId },
    { include: 'cost-code,job-production-plan' },
  );
}

export function* removeCostCode(plan: Plan, link: RecordOf<'job-production-plan-cost-code'>): Flow {
  const segments = yield* plan.use(PlanParts).segments(plan.id).reload();

  if (segments.some((segment) => segment.costCodeId === link.costCodeId)) {
    plan.use(FlashMessages).warning('Cost code is used in a segment and cannot be removed');
  } else {
    yield* tryDelete(link, { failureType: 'warning' });
  }
}
