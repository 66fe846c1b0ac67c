export interface ErrorObject {
  detail: string;
  /** The HTTP status as text, or `NO_RESPONSE`. Missing if the client itself has refused. */
  status?: string;
  title?: string;
  code?: string;
  source?: { pointer?: string; parameter?: string };
}

/** The error of a request that was refused, or that got no usable response. */
export class ServerError extends Error {
  override name = 'ServerError';

  constructor(
    readonly errors: readonly ErrorObject[],
    /** How long the server asks the client to wait before the next try. */
    readonly retryAfterMs?: number,
  ) {
    super(errors.map((error) => error.detail).join('; '));
  }

  get status(): string | undefined {
    return this.errors[0]?.status;
  }
}

/** The status of an error if no usable response came. So nobody knows whether the server has done what it was asked. */
export const NO_RESPONSE = '0';

/** Returns the error of an act that the client itself refuses, for example because a colleague has changed the record. */
export function refusal(detail: string): ServerError {
  return new ServerError([{ detail }]);
}

export function noResponse(detail: string): ServerError {
  return new ServerError([{ status: NO_RESPONSE, detail }]);
}

const RETRYABLE_STATUSES = ['401', '408', '425', '429'];

/** Whether the same request may succeed later: no response came, the server is down or busy, or the session has ended. */
export function isOutage(failure: unknown): boolean {
  return failure instanceof ServerError && !isRefusal(failure);
}

/**
 * Whether the server may have done what it was asked, although no usable response came. If the session has ended, or if there are
 * too many requests, the server refuses the request before it does anything.
 */
export function isResponseLost(failure: unknown): boolean {
  return isOutage(failure) && !['401', '429'].includes((failure as ServerError).status ?? '');
}

/** Whether the server is down or busy. */
export function isServerTrouble(failure: unknown): boolean {
  const status = (failure instanceof ServerError && failure.status) || '';
  return status.startsWith('5') || status === '429';
}

/** Whether the server has refused the request for good, or the client has refused to send it. */
export function isRefusal(failure: unknown): boolean {
  if (!(failure instanceof ServerError)) return false;

  const { status = '422' } = failure;
  return status.startsWith('4') && !RETRYABLE_STATUSES.includes(status);
}

/** Whether the server says that the record does not exist. */
export function isGone(failure: unknown): boolean {
  return failure instanceof ServerError && (failure.status === '404' || failure.status === '410');
}

/** Returns the error objects of any failure, for example to show them in a list. */
export function errorObjectsOf(failure: unknown): readonly ErrorObject[] {
  if (failure instanceof ServerError) return failure.errors;
  if (Array.isArray(failure)) return failure.flatMap((each) => errorObjectsOf(each));
  if (isErrorObject(failure)) return [failure];

  return [{ detail: failure instanceof Error ? failure.message : String(failure) }];
}

function isErrorObject(value: unknown): value is ErrorObject {
  return typeof value === 'object' && value !== null && 'detail' in value && typeof value.detail === 'string';
}
