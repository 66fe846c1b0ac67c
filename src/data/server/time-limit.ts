import { noResponse } from '@core/errors/server-error';
import type { Owner } from '@core/services/owner';

const REQUEST_TIME_LIMIT_MS = 60_000;

/**
 * Runs a request, and cancels it if it takes too long. It then fails as an outage. `signal` cancels it as well. The timer also
 * stops when `owner` is destroyed.
 */
export function withTimeLimit<T>(
  owner: Owner,
  request: (signal: AbortSignal) => Promise<T>,
  signal: AbortSignal | undefined,
  limitMs = REQUEST_TIME_LIMIT_MS,
): Promise<T> {
  const controller = new AbortController();

  return new Promise<T>((resolve, reject) => {
    const timer = setTimeout(() => {
      giveUp(noResponse('The server took too long to respond. Check your connection and try again.'));
    }, limitMs);
    const leaveOwner = owner.onDestroy(cleanUp);

    function giveUp(reason: unknown) {
      cleanUp();
      reject(reason);
      controller.abort();
    }

    function cleanUp() {
      clearTimeout(timer);
      leaveOwner();
      signal?.removeEventListener('abort', onAbort);
    }

    const onAbort = () => giveUp(signal?.reason);
    signal?.addEventListener('abort', onAbort);
    if (signal?.aborted) return onAbort();

    void request(controller.signal).then(resolve, reject).finally(cleanUp);
  });
}
