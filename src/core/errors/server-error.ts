/** One entry of a JSON:API error list. */
export interface ErrorObject {
  detail: string;
  /** The HTTP status as text; absent when no response arrived. */
  status?: string;
  title?: string;
  code?: string;
  source?: { pointer?: string; parameter?: string };
}

/** A request that was refused, or that got no usable response. */
export class ServerError extends Error {
  override name = 'ServerError';

  constructor(
    readonly errors: readonly ErrorObject[],
    /** How long the server asks to be left alone. */
    readonly retryAfterMs?: number,
  ) {
    super(errors.map((error) => error.detail).join('; '));
  }

  get status(): string | undefined {
    return this.errors[0]?.status;
  }
}

/**
 * The 4xx responses that are no verdict on what was asked: the session has ended (and the next sign-in may well get a yes),
 * or the request came too slowly, too early or after too many others.
 */
const PASSING_STATUSES = ['401', '408', '425', '429'];

/** No response came, the server broke down or was busy, or the session has ended. Unlike after a refusal, asking again may help. */
export function isOutage(failure: unknown): boolean {
  return failure instanceof ServerError && !isRefusal(failure);
}

/** The server says that it has broken down or has too much to do. */
export function isServerTrouble(failure: unknown): boolean {
  const status = (failure instanceof ServerError && failure.status) || '';
  return status.startsWith('5') || status === '429';
}

/** The server has understood, and says no. */
export function isRefusal(failure: unknown): boolean {
  const status = (failure instanceof ServerError && failure.status) || '';
  return status.startsWith('4') && !PASSING_STATUSES.includes(status);
}

/** What was asked for does not exist, or no longer does. */
export function isGone(failure: unknown): boolean {
  return failure instanceof ServerError && (failure.status === '404' || failure.status === '410');
}

/** Any failure as a list that can be shown. */
export function errorObjectsOf(failure: unknown): readonly ErrorObject[] {
  if (failure instanceof ServerError) return failure.errors;
  if (Array.isArray(failure)) return failure.flatMap((each) => errorObjectsOf(each));
  if (isErrorObject(failure)) return [failure];

  return [{ detail: failure instanceof Error ? failure.message : String(failure) }];
}

function isErrorObject(value: unknown): value is ErrorObject {
  return typeof value === 'object' && value !== null && 'detail' in value && typeof value.detail === 'string';
}
