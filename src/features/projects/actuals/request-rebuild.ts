import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { saveValues } from '@data/persistence/save-values';

/** Has the server make the actuals anew from what the plans' tickets, time cards and time sheets say. */
export function* requestRebuild(
  items: readonly RecordOf<'job-production-plan-project-phase-revenue-item'>[],
): Flow {
  for (const item of items) yield* saveValues(item, { shouldUpdate: true });
}
