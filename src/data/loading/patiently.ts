import { ServerError } from '@core/errors/server-error';
import type { Flow, Work } from '@core/tasks/run';
import { sleep } from '@core/tasks/waits';

/** The server got too many requests, or one that took too long. A smaller request may succeed. */
const BUSY_STATUSES = ['429', '502', '503', '504'];

const MAX_RETRIES = 3;
const RETRY_PAUSE_MS = 200;

/** If the server asks for a longer pause than this, the user sees an error instead of waiting. */
const MAX_PAUSE_MS = 30_000;

export function isServerBusy(failure: unknown): boolean {
  return failure instanceof ServerError && BUSY_STATUSES.includes(failure.status ?? '');
}

/** Pauses if the failure means that the server is busy. Throws any other failure. */
export function* waitWhileBusy(failure: unknown, retry = 1): Flow {
  const requestedPause = (failure instanceof ServerError && failure.retryAfterMs) || 0;
  if (!isServerBusy(failure) || requestedPause > MAX_PAUSE_MS) throw failure;

  // The random part spreads out clients that were turned away at the same moment.
  yield* sleep(Math.max(requestedPause, RETRY_PAUSE_MS * retry) + RETRY_PAUSE_MS * Math.random());
}

/**
 * Repeats a request while the server is busy, up to `maxRetries` times. `askForLess` is called before each retry, to make
 * fewer requests at once (after a 429), or to ask for fewer rows.
 */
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
      const isTooManyRequests = failure instanceof ServerError && failure.status === '429';
      askForLess?.(isTooManyRequests ? 'fewerRequests' : 'fewerRows');
    }
  }
}
