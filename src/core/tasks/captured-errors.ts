import { type ErrorObject, errorObjectsOf } from '@core/errors/server-error';
import { tracked } from '@core/reactive/tracked';
import { isDestroyed } from './task-owner';

const NO_ERRORS: readonly ErrorObject[] = [];

/** The errors that an owner holds under one prefix. Its tasks share them: the last writer wins. */
export class CapturedErrors {
  @tracked accessor serverErrors = NO_ERRORS;

  private unsetTimer: ReturnType<typeof setTimeout> | undefined;

  set(failures: readonly unknown[], unsetAfterSeconds?: number): void {
    clearTimeout(this.unsetTimer);
    this.serverErrors =
      failures.length > 0 ? failures.flatMap((failure) => errorObjectsOf(failure)) : NO_ERRORS;

    if (unsetAfterSeconds !== undefined) {
      this.unsetTimer = setTimeout(() => this.set([]), unsetAfterSeconds * 1000);
    }
  }
}

const capturedByOwner = new WeakMap<object, Map<string, CapturedErrors>>();

export function capturedErrors(owner: object, prefix = ''): CapturedErrors {
  const byPrefix = capturedByOwner.get(owner) ?? new Map<string, CapturedErrors>();
  capturedByOwner.set(owner, byPrefix);

  const captured = byPrefix.get(prefix) ?? new CapturedErrors();
  byPrefix.set(prefix, captured);

  return captured;
}

interface Capture {
  context: object;
  /** Failures of any kind. None clears what is held. */
  errors?: readonly unknown[];
  prefix?: string;
  unsetAfterSeconds?: number;
}

export function setServerErrors({ context, errors = [], prefix, unsetAfterSeconds }: Capture): void {
  if (!isDestroyed(context)) capturedErrors(context, prefix).set(errors, unsetAfterSeconds);
}
