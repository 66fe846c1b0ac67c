import { runInAction } from 'mobx';
import type { Run } from './run';
import { whenGone } from './task-owner';

const runsByOwner = new WeakMap<object, Set<Run<unknown>>>();

/** Makes a run end with its owner, unless it was started in `outliving`. */
export function own(owner: object, run: Run<unknown>): void {
  if (run.outlivesOwner) return;
  if (!runsByOwner.has(owner)) whenGone(owner, () => cancelTasksOf(owner));

  const runs = runsByOwner.get(owner) ?? new Set();
  runsByOwner.set(owner, runs);

  runs.add(run);
  run.onFinish(() => runs.delete(run));
}

/** Cancels everything that an owner has under way. Its tasks can be performed again. */
export function cancelTasksOf(owner: object): void {
  const runs = [...(runsByOwner.get(owner) ?? [])];

  // Youngest first, so that no queued run gets its turn.
  runInAction(() => runs.toReversed().forEach((run) => run.cancel()));
}
