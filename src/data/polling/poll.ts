import { isOutage, isRefusal } from '@core/errors/server-error';
import type { Owner } from '@core/services/owner';
import { asPollPass, type Flow, type Run, type Work } from '@core/tasks/run';
import { spawn } from '@core/tasks/spawn';
import { task } from '@core/tasks/task';
import { race, settled, sleep, waitUntil } from '@core/tasks/waits';
import { Clock } from '@platform/clock/clock';
import { IdleDetector } from '@platform/idle/idle-detector';
import { Page } from '@platform/page/page';
import { PageRefresh } from './page-refresh';
import { PollGate } from './poll-gate';

/** A single refusal may come from a proxy, and not from the server. So only several in a row end the poll. */
const MAX_REFUSALS_IN_A_ROW = 3;

export interface PollOptions {
  /** Milliseconds before each pass. Give a function if the pauses should grow: it is called before each one. */
  every: number | (() => number);
  /** Polls with the same name run at the same moments. */
  sharedAs?: string;
  /** Ends the poll when it returns true. Without this, the poll ends with its caller or its owner. */
  until?: () => boolean;
  mostPasses?: number;
  /**
   * Pauses while the user is idle (see `PollGate`), and goes on at once when the user returns. Pass false if the user is waiting for the
   * result. A function is called before each pass.
   */
  isGated?: boolean | (() => boolean);
  /** Runs the first pass at once. */
  startsAtOnce?: boolean;
}

/**
 * Runs `pass` again and again, with a pause before each one. Load the data yourself first: `poll` only refreshes it.
 *
 * - After an outage, or when the user reloads the page's data meanwhile, the poll goes on with the next pass.
 * - Three refusals in a row end the poll, and it fails.
 * - During a pass, the screen keeps showing the old data, or the message of the last failure.
 */
export function poll<O extends Pick<Owner, 'app'>>(
  owner: O,
  { every, sharedAs, until, mostPasses = Infinity, isGated = true, startsAtOnce = false }: PollOptions,
  pass: (this: O) => Work<unknown>,
): Run<void> {
  const gate = owner.app.use(PollGate);
  const idleDetector = owner.app.use(IdleDetector);
  const clock = owner.app.use(Clock);
  const page = owner.app.use(Page);
  const pausesWhenIdle = () => (typeof isGated === 'function' ? isGated() : isGated);

  function* pause(): Flow {
    const milliseconds = typeof every === 'number' ? every : every();
    const wait = sharedAs
      ? spawn(owner, () => owner.app.use(PageRefresh).sharedWait(sharedAs, milliseconds))
      : sleep(milliseconds);
    const { returnCount } = idleDetector;
    const dueAt = clock.now().getTime() + milliseconds;
    const hasReturned = () => isGated !== false && idleDetector.returnCount > returnCount;
    // Timers stand still while a phone sleeps. So a driver who looks at it for ten seconds now and then would read old news.
    const hasOverslept = () => !page.isHidden && clock.now().getTime() > dueAt;

    yield* race([wait, waitUntil(() => hasReturned() || hasOverslept())]);
  }

  return spawn(owner, function* () {
    let [passCount, refusalCount] = [0, 0];

    for (let shouldWait = !startsAtOnce; passCount < mostPasses && !until?.(); shouldWait = true) {
      if (shouldWait) yield* pause();

      if (pausesWhenIdle() && !gate.isSafeToPoll) continue;

      passCount++;
      const outcome = yield* settled(asPollPass(() => spawn(owner, pass)));
      if (outcome.state !== 'failed') refusalCount = 0;
      else if (isRefusal(outcome.error) && ++refusalCount < MAX_REFUSALS_IN_A_ROW) continue;
      else if (!isOutage(outcome.error)) throw outcome.error;
    }
  });
}

/** Starts a poll that nobody waits for, such as in `setUp`. It ends with its owner. If it fails, the user reads why. */
export function startPoll<O extends Pick<Owner, 'app'>>(
  owner: O,
  options: PollOptions,
  pass: (this: O) => Work<unknown>,
): void {
  task(owner, () => poll(owner, options, pass)).start();
}
