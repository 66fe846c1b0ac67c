import { FlowRun } from './flow-run';
import type { Flow, Run } from './run';
import { isGone, reporterOf, whenGone } from './task-owner';

const spawnedRuns = new WeakMap<object, Set<Run<unknown>>>();

/**
 * Starts a generator once, as a run that ends with its owner. This is how a generic method
 * answers a run, since a task held in a field cannot be generic.
 */
export function spawn<O extends object, T>(owner: O, body: (this: O) => Flow<T>): Run<T> {
  const run = new FlowRun(() => body.call(owner), reporterOf(owner));

  if (isGone(owner)) {
    run.cancel();
    return run;
  }

  const runs = runsOf(owner);
  runs.add(run);
  run.onFinish(() => runs.delete(run));
  run.begin();

  return run;
}

function runsOf(owner: object): Set<Run<unknown>> {
  const known = spawnedRuns.get(owner);
  if (known) return known;

  const runs = new Set<Run<unknown>>();
  spawnedRuns.set(owner, runs);
  whenGone(owner, () => [...runs].toReversed().forEach((run) => run.cancel()));

  return runs;
}
