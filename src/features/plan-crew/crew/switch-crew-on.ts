import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { saveValues } from '@data/persistence/save-values';

/**
 * Call before you put somebody on a plan. If the plan's crew is switched off, the plan shows nobody, although they are booked.
 */
export function* switchCrewOn(
  plan: RecordOf<'job-production-plan' | 'crew-assignment-only.job-production-plan'>,
): Flow {
  if (!plan.isManagingCrewRequirements) yield* saveValues(plan, { isManagingCrewRequirements: true });
}
