import type { Flow } from '@core/tasks/run';
import { saveValues } from '@data/persistence/save-values';
import type { Plan } from '@features/plans/editor/plan-editor';

/** Before anybody comes onto a plan: without it the plan shows no crew, and they are booked where nobody sees it. */
export function* switchCrewOn(plan: Plan): Flow {
  if (!plan.isManagingCrewRequirements) yield* saveValues(plan, { isManagingCrewRequirements: true });
}
