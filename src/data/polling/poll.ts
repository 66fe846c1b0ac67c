import { isOutage, isRefusal } from '@core/errors/server-error';
import type { Owner } from '@core/services/owner';
import { asPollPass, type Flow, type Run, type Work } from '@core/tasks/run';
import { spawn } from '@core/tasks/spawn';
import { settled, sleep } from '@core/tasks/waits';
import { PageRefresh } from './page-refresh';
import { PollGate } from './poll-gate';

/** One may come from a proxy on the way, and say nothing of what was asked. */
const REFUSALS_TO_BELIEVE = 3;

export interface PollOptions {
  /** Milliseconds before each pass. A function is asked before each of them, for pauses that grow. */
  every: number | (() => number);
  /** Loops of one name make their passes together. */
  sharedAs?: string;
  /** Ends the loop. Without it, the loop ends with its caller or its owner. */
  until?: () => boolean;
  /** Gives up after so many passes. */
  mostPasses?: number;
  /** False for work that the user is waiting for, which must be followed even while they sit still. */
  isGated?: boolean;
  /** Makes the first pass without waiting. */
  startsAtOnce?: boolean;
}

/**
 * Waits, makes a pass, and so on; the first load is the caller's. A pass is skipped while it is not
 * safe to poll. One that meets a bad connection or a busy server, or that the user's own reload replaces, is simply
 * followed by the next, and several refusals in a row end the loop. What a pass loads again keeps showing meanwhile, and so does the failure of the last one.
 */
export function poll<O extends Pick<Owner, 'app'>>(
  owner: O,
  { every, sharedAs, until, mostPasses = Infinity, isGated = true, startsAtOnce = false }: PollOptions,
  pass: (this: O) => Work<unknown>,
): Run<void> {
  function* pause(): Flow {
    const milliseconds = typeof every === 'number' ? every : every();

    yield* sharedAs ? owner.app.use(PageRefresh).sharedWait(sharedAs, milliseconds) : sleep(milliseconds);
  }

  return spawn(owner, function* () {
    let [passCount, refusalCount] = [0, 0];

    for (let shouldWait = !startsAtOnce; passCount < mostPasses && !until?.(); shouldWait = true) {
      if (shouldWait) yield* pause();

      if (isGated && !owner.app.use(PollGate).isSafeToPoll) continue;

      passCount++;
      const outcome = yield* settled(asPollPass(() => spawn(owner, pass)));
      if (outcome.state !== 'failed') refusalCount = 0;
      else if (isRefusal(outcome.error) && ++refusalCount < REFUSALS_TO_BELIEVE) continue;
      else if (!isOutage(outcome.error)) throw outcome.error;
    }
  });
}
