import { ServerError } from '@core/errors/server-error';

/** The server answers 503 when a request took too long, so asking for less may well succeed. */
export function isServerBusy(failure: unknown): boolean {
  return failure instanceof ServerError && failure.status === '503';
}
