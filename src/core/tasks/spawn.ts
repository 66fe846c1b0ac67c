import { FlowRun } from './flow-run';
import { own } from './owned-runs';
import type { Run, Work } from './run';
import { isDestroyed, reporterOf } from './task-owner';

/** Starts a generator once, as a run that ends with its owner. A method uses it to return a run, because a task cannot be generic. */
export function spawn<O extends object, T>(owner: O, body: (this: O) => Work<T>): Run<T> {
  const run = new FlowRun(() => body.call(owner), reporterOf(owner));
  own(owner, run);

  if (isDestroyed(owner) && !run.outlivesOwner) run.cancel();
  else run.begin();

  return run;
}
