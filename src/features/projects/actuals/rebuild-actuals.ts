import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { sleep } from '@core/tasks/waits';
import { saveValues } from '@data/persistence/save-values';

/** The server rebuilds after it has responded. */
const REBUILD_MS = 2000;

/**
 * Has the server make the actuals anew from what the plans' tickets, time cards and time sheets say. They can be loaded
 * once this has ended.
 */
export function* rebuildActuals(
  items: readonly RecordOf<'job-production-plan-project-phase-revenue-item'>[],
): Flow {
  for (const item of items) yield* saveValues(item, { shouldUpdate: true });

  yield* sleep(REBUILD_MS);
}
