import type { Flow } from '@core/tasks/run';
import { saveValues } from '@data/persistence/save-values';
import type { Plan } from '@features/plans/editor/plan-editor';

/**
 * Call before you put somebody on a plan. If the plan's crew is switched off, the plan shows nobody, although they are booked.
 */
export function* switchCrewOn(plan: Plan): Flow {
  if (!plan.isManagingCrewRequirements) yield* saveValues(plan, { isManagingCrewRequirements: true });
}
