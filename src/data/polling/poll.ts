import { isOutage } from '@core/errors/server-error';
import type { Owner } from '@core/services/owner';
import type { Flow, Run } from '@core/tasks/run';
import { spawn } from '@core/tasks/spawn';
import { settled, sleep } from '@core/tasks/waits';
import { PageRefresh } from './page-refresh';
import { PollGate } from './poll-gate';

export interface PollOptions {
  /** Milliseconds before each pass. */
  every: number;
  /** Loops of one name make their passes together. */
  sharedAs?: string;
  /** Ends the loop. Without it, the loop ends with its caller or its owner. */
  until?: () => boolean;
  /** False for work that the user is waiting for, which must be followed even while they sit still. */
  isGated?: boolean;
  /** Makes the first pass without waiting. */
  startsAtOnce?: boolean;
}

/**
 * Waits, makes a pass, and so on; the first load is the caller's. A pass is skipped while it is not
 * safe to poll. One that meets a bad connection or a busy server, or that the user's own reload replaces, is simply
 * followed by the next.
 */
export function poll<O extends Pick<Owner, 'app'>>(
  owner: O,
  { every, sharedAs, until, isGated = true, startsAtOnce = false }: PollOptions,
  pass: (this: O) => Flow<unknown> | Run<unknown>,
): Run<void> {
  return spawn(owner, function* () {
    for (let shouldWait = !startsAtOnce; !until?.(); shouldWait = true) {
      if (shouldWait) yield* sharedAs ? owner.app.use(PageRefresh).sharedWait(sharedAs, every) : sleep(every);

      if (isGated && !owner.app.use(PollGate).isSafeToPoll) continue;

      const made = spawn(owner, function* () {
        yield* pass.call(owner);
      });
      const outcome = yield* settled(made);
      if (outcome.state === 'failed' && !isOutage(outcome.error)) throw outcome.error;
    }
  });
}
