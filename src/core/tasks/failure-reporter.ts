import type { ServerError } from '@core/errors/server-error';
import { Service } from '@core/services/service';

/** Takes the failures that nobody waits for. The application's own reports them and tells the user. */
export class FailureReporter extends Service {
  report(failure: unknown, _label?: string): void {
    raiseUnhandled(failure);
  }

  /** For a failure that the screen shows already. */
  reportShown(failure: unknown): void {
    this.report(failure);
  }

  /** For a failed load that leaves a gap in the page. The returned function withdraws the report. */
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
