import { FlowRun } from './flow-run';
import { own } from './owned-runs';
import type { Run, Work } from './run';
import { isDestroyed, reporterOf } from './task-owner';

/** Runs a generator once. The run ends with its owner. Use it in generic methods, because a task cannot be generic. */
export function spawn<O extends object, T>(owner: O, body: (this: O) => Work<T>): Run<T> {
  const run = new FlowRun(() => body.call(owner), reporterOf(owner));
  own(owner, run);

  if (isDestroyed(owner) && !run.outlivesOwner) run.cancel();
  else run.begin();

  return run;
}
