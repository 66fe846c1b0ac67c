import { errorObjectsOf, ServerError } from '@core/errors/server-error';
import { FailureReporter } from '@core/tasks/failure-reporter';
import { ErrorReports } from '@platform/error-reports/error-reports';
import { FlashMessages } from '@platform/flash/flash-messages';

/** Tells the user, and the developers, of a failure that nobody was waiting for. */
export class ShownFailureReporter extends FailureReporter {
  override report(failure: unknown): void {
    const message =
      failure instanceof ServerError ? failure.message : 'Something went wrong. Please try again.';
    const flashMessages = this.use(FlashMessages);

    // A dropped connection fails every request of a page at once.
    if (!flashMessages.queue.some((flash) => flash.message === message)) flashMessages.error(message);
    this.reportShown(failure);
  }

  override reportShown(failure: unknown): void {
    this.use(ErrorReports).error(errorObjectsOf(failure)[0]?.detail ?? 'Unexpected failure', failure);
  }
}
