import { FlowRun } from '@core/tasks/flow-run';
import type { Flow, Work } from '@core/tasks/run';
import { all } from '@core/tasks/waits';
import { range } from '@lib/lists/range';

/** `QueryAll` runs four loads at once, so one place stays free for what the user opens meanwhile. */
const MOST_AT_ONCE = 3;

/** Runs the batches of a long load side by side, a few at a time, and returns what each has brought, in their order. */
export function* fewAtOnce<T>(loads: readonly (() => Work<T>)[], most = MOST_AT_ONCE): Flow<T[]> {
  const results: T[] = [];
  const waiting = loads.entries();

  const runs = range(1, Math.min(most, loads.length)).map(() => {
    const run = new FlowRun(function* (): Flow {
      for (const [place, load] of waiting) results[place] = yield* load();
    });
    run.begin();
    return run;
  });
  yield* all(runs);

  return results;
}
