import { type ErrorObject, noResponse, ServerError } from '@core/errors/server-error';
import { isJsonObject } from '@lib/values/objects';
import type { WireDocument } from './document';

export function unreadableResponse(): ServerError {
  return noResponse('The server sent a response that could not be read.');
}

/** Returns undefined if the text is not JSON. */
export function parseJson(text: string): unknown {
  try {
    return JSON.parse(text);
  } catch {
    return undefined;
  }
}

export function isReference(value: unknown): boolean {
  if (!isJsonObject(value) || typeof value.type !== 'string') return false;
  return (typeof value.id === 'string' && value.id !== '') || typeof value.id === 'number';
}

export function asDocument(body: unknown): WireDocument {
  if (!isJsonObject(body)) throw unreadableResponse();

  const { data, included = [] } = body;
  const hasData = data === null || (Array.isArray(data) ? data.every(isReference) : isReference(data));
  if (!hasData || !Array.isArray(included) || !included.every(isReference)) throw unreadableResponse();

  return body as unknown as WireDocument;
}

/** Turns a refused request into an error. The body may have no `errors`, for example if a proxy sends an HTML page. */
export function errorOfResponse(status: number, body: unknown, retryAfterMs?: number): ServerError {
  const entries: unknown[] = isJsonObject(body) && Array.isArray(body.errors) ? body.errors : [];
  const errors = (entries.length > 0 ? entries : [{}]).map((entry) => errorObject(status, entry));
  return new ServerError(errors, retryAfterMs);
}

/** Reads the header `Retry-After`, which contains seconds or a date. */
export function readRetryAfter(text: string | null, now: Date): number | undefined {
  const ms = Number(text) * 1000 || Date.parse(text ?? '') - now.getTime();
  return ms > 0 ? ms : undefined;
}

function errorObject(httpStatus: number, entry: unknown): ErrorObject {
  const error = isJsonObject(entry) ? entry : { detail: entry };
  const status =
    typeof error.status === 'string' || typeof error.status === 'number' ? error.status : httpStatus;
  const detail = [error.detail, error.title].find(
    (text): text is string => typeof text === 'string' && text !== '',
  );

  return {
    ...error,
    status: String(status),
    detail: detail ?? `The server responded with status ${httpStatus}.`,
  };
}
