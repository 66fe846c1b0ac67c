import { STATUS_CODES } from 'node:http';
import type { ErrorObject } from '@core/errors/server-error';

export function documentResponse(document: object, status = 200): Response {
  return new Response(JSON.stringify(document), {
    status,
    headers: { 'content-type': 'application/vnd.api+json' },
  });
}

export function errorResponse(status: number, errors: readonly ErrorObject[]): Response {
  const shared = { status: String(status), title: STATUS_CODES[status] };
  return documentResponse({ errors: errors.map((error) => ({ ...shared, ...error })) }, status);
}

export function emptyResponse(): Response {
  return new Response(null, { status: 204 });
}
