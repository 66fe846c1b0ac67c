import { runInAction } from 'mobx';
import type { Run } from './run';
import { whenDestroyed } from './task-owner';

const runsByOwner = new WeakMap<object, Set<Run<unknown>>>();

/** Cancels the run when its owner is destroyed, unless the run was started in `outliving`. */
export function own(owner: object, run: Run<unknown>): void {
  if (run.outlivesOwner) return;
  if (!runsByOwner.has(owner)) whenDestroyed(owner, () => cancelTasksOf(owner));

  const runs = runsByOwner.get(owner) ?? new Set();
  runsByOwner.set(owner, runs);

  runs.add(run);
  run.onFinish(() => runs.delete(run));
}

/** Cancels all running tasks of an owner. They can be performed again. */
export function cancelTasksOf(owner: object): void {
  const runs = [...(runsByOwner.get(owner) ?? [])];

  // Cancel the newest first. Otherwise, queued runs would start when the ones before them end.
  runInAction(() => runs.toReversed().forEach((run) => run.cancel()));
}
