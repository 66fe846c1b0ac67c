import { ServerError } from '@core/errors/server-error';
import type { Flow, Work } from '@core/tasks/run';
import { sleep } from '@core/tasks/waits';

/** Too many requests, or one that took a server too long, which may well respond if it is asked for less. */
const BUSY_STATUSES = ['429', '502', '503', '504'];

const MAX_RETRIES = 3;
const RETRY_PAUSE_MS = 200;

/** A server that wants to be left alone for longer has failed as far as the user is concerned. */
const LONGEST_PAUSE_MS = 30_000;

function isServerBusy(failure: unknown): boolean {
  return failure instanceof ServerError && BUSY_STATUSES.includes(failure.status ?? '');
}

/** Waits until a busy server may be asked again. Throws any other failure. */
export function* waitWhileBusy(failure: unknown, retry = 1): Flow {
  const wanted = (failure instanceof ServerError && failure.retryAfterMs) || 0;
  if (!isServerBusy(failure) || wanted > LONGEST_PAUSE_MS) throw failure;

  // The chance keeps clients that were turned away together from coming back together.
  yield* sleep(Math.max(wanted, RETRY_PAUSE_MS * retry) + RETRY_PAUSE_MS * Math.random());
}

/** Asks a busy server a few times more. Before each of them `askForLess` is told whether it wants fewer requests, or shorter ones. */
export function* patiently<T>(
  ask: () => Work<T>,
  askForLess?: (wants: 'fewerRequests' | 'fewerRows') => void,
  maxRetries = MAX_RETRIES,
): Flow<T> {
  for (let retry = 1; ; retry++) {
    try {
      return yield* ask();
    } catch (failure) {
      if (retry > maxRetries) throw failure;
      yield* waitWhileBusy(failure, retry);
      const isOneOfTooMany = failure instanceof ServerError && failure.status === '429';
      askForLess?.(isOneOfTooMany ? 'fewerRequests' : 'fewerRows');
    }
  }
}
