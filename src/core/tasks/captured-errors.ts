import { type ErrorObject, errorObjectsOf } from '@core/errors/server-error';
import { tracked } from '@core/reactive/tracked';
import type { Flow, Work } from './run';
import { isDestroyed } from './task-owner';

const NO_ERRORS: readonly ErrorObject[] = [];

/** The errors of all of an owner's tasks that have the same prefix. A new failure replaces the last one. */
export class CapturedErrors {
  @tracked accessor serverErrors = NO_ERRORS;

  private unsetTimer: ReturnType<typeof setTimeout> | undefined;

  constructor(private readonly owner: object) {}

  /** An empty list clears the errors. */
  set(failures: readonly unknown[], unsetAfterSeconds?: number): void {
    if (isDestroyed(this.owner)) return;
    clearTimeout(this.unsetTimer);
    this.serverErrors =
      failures.length > 0 ? failures.flatMap((failure) => errorObjectsOf(failure)) : NO_ERRORS;

    if (unsetAfterSeconds !== undefined) {
      this.unsetTimer = setTimeout(() => this.set([]), unsetAfterSeconds * 1000);
    }
  }

  *from<T>(work: () => Work<T>, unsetAfterSeconds?: number): Flow<T | undefined> {
    this.set([]);

    try {
      return yield* work();
    } catch (failure) {
      this.set([failure], unsetAfterSeconds);
      return undefined;
    }
  }
}

const capturedByOwner = new WeakMap<object, Map<string, CapturedErrors>>();

export function capturedErrors(owner: object, prefix = ''): CapturedErrors {
  const byPrefix = capturedByOwner.get(owner) ?? new Map<string, CapturedErrors>();
  capturedByOwner.set(owner, byPrefix);

  const captured = byPrefix.get(prefix) ?? new CapturedErrors(owner);
  byPrefix.set(prefix, captured);

  return captured;
}
