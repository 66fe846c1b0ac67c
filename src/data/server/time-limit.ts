import { ServerError } from '@core/errors/server-error';
import type { Owner } from '@core/services/owner';

const REQUEST_TIME_LIMIT_MS = 60_000;

/**
 * Runs a request, and gives it up as an outage when it takes too long. `request` is aborted then, or by `signal`.
 * The limit ends with its owner, so that no timer outlives the application.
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
      const detail = 'The server took too long to respond. Check your connection and try again.';
      giveUp(new ServerError([{ detail }]));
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
