import { FlowRun } from '@core/tasks/flow-run';
import type { Flow, Work } from '@core/tasks/run';
import { all } from '@core/tasks/waits';
import { range } from '@lib/lists/range';

/** `QueryAll` runs four loads at once. This leaves one place free for a page that the user opens in the meantime. */
const MAX_CONCURRENT_BATCHES = 3;

/** Runs many loads, at most `limit` at a time. Returns their results in the order of `loads`. */
export function* fewAtOnce<T>(loads: readonly (() => Work<T>)[], limit = MAX_CONCURRENT_BATCHES): Flow<T[]> {
  const results: T[] = [];
  // Each run takes the next load from this iterator until none is left.
  const remaining = loads.entries();

  const runs = range(1, Math.min(limit, loads.length)).map(() => {
    const run = new FlowRun(function* (): Flow {
      for (const [index, load] of remaining) results[index] = yield* load();
    });
    run.begin();
    return run;
  });
  yield* all(runs);

  return results;
}
