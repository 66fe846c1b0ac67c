import type { ServerError } from '@core/errors/server-error';
import { Service } from '@core/services/service';

/**
 * Receives the failures of runs that nobody waits for. The application provides a version that reports them and tells the user.
 */
export class FailureReporter extends Service {
  report(failure: unknown, _label?: string): void {
    raiseUnhandled(failure);
  }

  /** Call this for a failure that the screen already shows. */
  reportShown(failure: unknown): void {
    this.report(failure);
  }

  /** Call this if a part of the page could not be loaded. The returned function withdraws the report. */
  reportGap(failure: ServerError, _retry: () => void): () => void {
    this.report(failure);
    return () => {};
  }
}

/** Throws as an uncaught exception, which also fails a test. */
export function raiseUnhandled(failure: unknown): void {
  queueMicrotask(() => {
    throw failure;
  });
}
