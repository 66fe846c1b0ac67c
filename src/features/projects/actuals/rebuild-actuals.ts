import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { sleep } from '@core/tasks/waits';
import { saveValues } from '@data/persistence/save-values';
import { toTheEnd } from '@data/persistence/to-the-end';

/** The server responds first, and then rebuilds the actuals. This is how long that takes. */
const REBUILD_MS = 2000;

/** Makes the server work out the actuals again from the plans' tickets, time cards and time sheets. Reload them after this. */
export function* rebuildActuals(
  items: readonly RecordOf<'job-production-plan-project-phase-revenue-item'>[],
): Flow {
  const [first] = items;

  if (first)
    yield* toTheEnd(first, function* (): Flow {
      for (const item of items) yield* saveValues(item, { shouldUpdate: true });
    });
  yield* sleep(REBUILD_MS);
}
